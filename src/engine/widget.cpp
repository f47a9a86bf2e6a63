/*
 * Works out the sizes and positions of widgets in nested boxes and grids. A change travels up:
 * Invalidate drops the remembered sizes on the way to the outermost container and lists that one
 * as a root in a slot of the game. PlaceWidgets later works down: PlaceRoot settles the size of
 * the root, a box's Arrange gets the size of each item from Wanted, and Put hands it over and
 * arranges the item in turn. Wanted asks Natural through Measured, which keeps a few answers for
 * each widget.
 */
#include "engine/widget.h"

#include "engine/attributes.h"
#include "engine/game.h"

#include <algorithm>
#include <cmath>

namespace {

// The outermost boxes with something to place.
struct Changed {
	std::vector<Ref<Widget>> roots;
};

bool IsContainer(const Widget* widget) {
	return dynamic_cast<const Box*>(widget) || dynamic_cast<const Grid*>(widget);
}

Place Across(const Widget& item, Place usual) {
	return item.layout.across == Place::Inherit ? usual : item.layout.across;
}

} // namespace

void Widget::SetSize(float newWidth, float newHeight) {
	// The same size again ends here and does not ask for another round of placing.
	if (newWidth == width && newHeight == height)
		return;
	width = newWidth;
	height = newHeight;
	if (!GetNode())
		return;
	GetNode()->NotifySize();
	Invalidate();
}

void Widget::SetPivot(Vector2 newPivot) {
	if (newPivot == pivot)
		return;
	Node* node = GetNode();
	if (node) {
		// The node's origin moves to the new pivot point while Bounds shifts the other way. With a
		// width of 100, going from 0.5 to 0 moves the node by -50, and the bounds change from
		// -50..50 to 0..100. This needs the old pivot, so the field is set last.
		const Vector3 shift{(newPivot.x - pivot.x) * width, (newPivot.y - pivot.y) * height};
		const Vector3 place = node->ToWorld(shift);
		node->SetWorldPosition(place);
	}
	pivot = newPivot;
}

std::array<Vector3, 4> Widget::Corners() const {
	const Rect bounds = Bounds();
	const Node& node = *GetNode();
	return {node.ToWorld({bounds.x, bounds.y}), node.ToWorld({bounds.x, bounds.y + bounds.height}),
	        node.ToWorld({bounds.x + bounds.width, bounds.y + bounds.height}),
	        node.ToWorld({bounds.x + bounds.width, bounds.y})};
}

bool Widget::Covers(Vector3 worldPoint) const {
	const Vector3 scale = GetNode()->WorldScale();
	// A scale of 0 cannot be undone to get a local point, and such a widget has no area to cover.
	return scale.x != 0 && scale.y != 0 && Bounds().Contains(Flat(GetNode()->ToLocal(worldPoint)));
}

// Without content to measure, the size it has is the size it wants.
Vector2 Widget::Natural(float) const {
	return {width, height};
}

// -- placing

Vector2 Widget::Measured(const Widget& item, float room) {
	// Boxes ask the same item about different widths, such as the whole room and then its share of
	// a row, so several answers are kept. The newest comes first and the oldest drops out. They
	// hold until Invalidate or ForgetSizes sets the count to 0.
	auto& measures = item.measures;
	for (size_t i = 0; i < item.measureCount; i++)
		if (measures[i].room == room)
			return measures[i].size;
	const Vector2 size = item.Natural(room);
	std::copy_backward(measures.begin(), measures.end() - 1, measures.end());
	measures[0] = {room, size};
	item.measureCount = uint8_t(std::min<size_t>(item.measureCount + 1u, measures.size()));
	return size;
}

Vector2 Widget::Wanted(const Widget& item, float room) {
	const Layout& layout = item.layout;
	float inner = std::max(0.0f, room - layout.margin.left - layout.margin.right);
	// An inner width of 0 means no limit, so the smaller of the two would lose maxWidth. A room of
	// 200 with margins of 10 on both sides and a maxWidth of 150 gives 150.
	if (layout.maxWidth > 0)
		inner = inner > 0 ? std::min(inner, layout.maxWidth) : layout.maxWidth;
	Vector2 size{layout.width, layout.height};
	if (size.x <= 0 || size.y <= 0) {
		// A fixed width is also the room for the content, so the height fits the lines that break
		// at that width.
		const Vector2 natural = Measured(item, size.x > 0 ? size.x : inner);
		size.x = size.x > 0 ? size.x : natural.x;
		size.y = size.y > 0 ? size.y : natural.y;
	}
	// The minimum is applied last and wins over maxWidth, which only narrows the room that is
	// measured.
	return {std::max(size.x, layout.minWidth), std::max(size.y, layout.minHeight)};
}

void Widget::Put(Widget& item, float left, float bottom, float width, float height) {
	const bool resized = item.width != width || item.height != height;
	item.width = width;
	item.height = height;
	// The node stands at the pivot, not at the corner: left 10, width 100 and pivot 0.5 give x 60.
	// The depth in z stays as it was.
	item.GetNode()->SetPosition(
	    {left + item.pivot.x * width, bottom + item.pivot.y * height, item.GetNode()->Position().z});
	// The positions below are relative to this item, so a mere move needs no new arranging.
	// Invalidate must clear `placed` for a change further down to get past this line.
	if (!resized && item.placed)
		return;
	// Whoever changes something meanwhile asks for another round.
	item.placed = true;
	if (resized)
		item.GetNode()->NotifySize(false);
	item.Arrange();
}

void Widget::Invalidate() {
	if (!GetNode())
		return;
	// Climbs as long as the parent node carries a box or grid and the widget is not free. For a
	// text in a row in a column, all three lose their sizes and the column becomes the root. With
	// no container on the way there is nothing to list.
	Widget* root = nullptr;
	for (Widget* widget = this; widget;) {
		widget->placed = false;
		widget->measureCount = 0;
		if (IsContainer(widget))
			root = widget;
		const Node* parent = widget->GetNode()->Parent();
		widget = parent && !widget->layout.free ? parent->Get<Widget>() : nullptr;
		if (widget && !IsContainer(widget))
			break;
	}
	std::vector<Ref<Widget>>& roots = Game::Current().Slot<Changed>().roots;
	// Many changes below one root still place it only once in a round.
	if (root && std::find(roots.begin(), roots.end(), root) == roots.end())
		roots.emplace_back(root);
}

void Widget::ForgetSizes() {
	GetNode()->ForEach<Widget>([](Widget& widget) {
		widget.placed = false;
		widget.measureCount = 0;
	});
}

void Widget::PlaceRoot(Widget& root) {
	const Layout& layout = root.layout;
	// A box without a box around it keeps the size it was given and finds the rest itself.
	const Vector2 size = Wanted(root, layout.width > 0 ? layout.width : 0);
	// A side set in the layout or still at 0 takes the wanted size; otherwise the current one
	// stays.
	const float width = layout.width > 0 || root.width <= 0 ? size.x : root.width;
	// With a width set in the layout and no height, the height follows the content every time, so
	// the box can grow and shrink with its texts.
	const float height = layout.height > 0 || layout.width > 0 || root.height <= 0 ? size.y : root.height;
	const bool resized = width != root.width || height != root.height;
	root.width = width;
	root.height = height;
	root.placed = true;
	if (resized)
		root.GetNode()->NotifySize(false);
	// Arranges even when the size stayed the same, unlike Put, because a root is here when
	// something below it has changed. Its position is left alone.
	root.Arrange();
}

void PlaceWidgets() {
	// What changes while it is placed, such as a text that is chosen by the width, is placed in the next round. Two
	// that never agree wait for the next frame.
	constexpr int rounds = 4;
	std::vector<Ref<Widget>>& changed = Game::Current().Slot<Changed>().roots;
	for (int round = 0; round < rounds && !changed.empty(); round++) {
		// Takes the list away first, so that an Invalidate during this round fills a new one and
		// does not disturb the loop.
		const std::vector<Ref<Widget>> roots = std::exchange(changed, {});
		for (const Ref<Widget>& root : roots)
			if (root && !root->Dying())
				Widget::PlaceRoot(*root);
	}
}

// -- boxes

std::vector<Widget*> Box::Items() const {
	std::vector<Widget*> items;
	for (const auto& child : GetNode()->Children()) {
		// What is left out here takes neither room nor a gap. A widget that is merely not
		// `visible` stays in.
		if (!child->ActiveSelf() || child->Dying())
			continue;
		Widget* item = child->Get<Widget>();
		if (item && !item->layout.free)
			items.push_back(item);
	}
	return items;
}

Vector2 Box::Natural(float room) const {
	// Stays 0 when the width is open, and then no item of a row can grow.
	const float inner = room > 0 ? std::max(0.0f, room - padding.left - padding.right) : 0;
	Vector2 size;
	const std::vector<Widget*> items = Items();
	if (direction == Direction::Row) {
		// First what has a width of its own, then what shares the rest.
		float used = gap * float(std::max<size_t>(items.size(), 1) - 1);
		float shares = 0;
		for (const Widget* item : items) {
			used += item->layout.margin.left + item->layout.margin.right;
			if (item->layout.grow > 0 && inner > 0)
				shares += item->layout.grow;
			else
				used += Wanted(*item, inner).x;
		}
		for (const Widget* item : items) {
			const bool grows = item->layout.grow > 0 && inner > 0;
			const Edges& margin = item->layout.margin;
			// An inner width of 300 with 100 used leaves 200: items that grow by 1 and 3 get 50
			// and 150.
			const float share = grows ? std::max(0.0f, inner - used) * item->layout.grow / shares : 0;
			// Wanted takes the margins off again, so they are added to the share here.
			const Vector2 wanted = Wanted(*item, grows ? share + margin.left + margin.right : inner);
			size.y = std::max(size.y, wanted.y + margin.top + margin.bottom);
		}
		// Growing items fill the room, so the row is as wide as the room or as what is used, if
		// that is more.
		size.x = shares > 0 ? std::max(inner, used) : used;
	} else {
		for (const Widget* item : items) {
			const Edges& margin = item->layout.margin;
			const Vector2 wanted = Wanted(*item, inner);
			const float height = wanted.y + margin.top + margin.bottom;
			size.x = std::max(size.x, wanted.x + margin.left + margin.right);
			// Heights add up in a column; layers are as high as the highest one.
			size.y = direction == Direction::Column ? size.y + height : std::max(size.y, height);
		}
		if (direction == Direction::Column)
			size.y += gap * float(std::max<size_t>(items.size(), 1) - 1);
	}
	return {size.x + padding.left + padding.right, size.y + padding.top + padding.bottom};
}

void Box::Arrange() {
	const std::vector<Widget*> items = Items();
	const Rect bounds = Bounds();
	const float left = bounds.x + padding.left;
	// y points up, so items are placed downwards from the top edge.
	const float top = bounds.y + bounds.height - padding.top;
	const float innerWidth = std::max(0.0f, width - padding.left - padding.right);
	const float innerHeight = std::max(0.0f, height - padding.top - padding.bottom);

	if (direction == Direction::Layers) {
		for (Widget* item : items) {
			const Layout& layout = item->layout;
			const Edges& margin = layout.margin;
			// Layers fall back to Center and not to the `across` of the box, whose default Fill
			// would stretch every layer. Two opposite distances stretch an item just as Fill does.
			const bool wide = (layout.left && layout.right) || Across(*item, Place::Center) == Place::Fill;
			const float from = layout.left.value_or(0) + margin.left, to = layout.right.value_or(0) + margin.right;
			const float above = layout.top.value_or(0) + margin.top, below = layout.bottom.value_or(0) + margin.bottom;
			// The margins are still in this room because Wanted takes them off itself.
			Vector2 size =
			    Wanted(*item, wide ? innerWidth - layout.left.value_or(0) - layout.right.value_or(0) : innerWidth);
			if (wide)
				size.x = innerWidth - from - to;
			if ((layout.top && layout.bottom) || Across(*item, Place::Center) == Place::Fill)
				size.y = innerHeight - above - below;
			// Centres in what distances and margins leave: with an inner width of 200, a `from` of
			// 20 and a size of 100, x is 60 from the left. A stretched item has nothing left over
			// and starts at `from`.
			float x = left + from + (innerWidth - from - to - size.x) / 2;
			float y = top - above - (innerHeight - above - below + size.y) / 2;
			if (layout.left)
				x = left + from;
			else if (layout.right)
				x = left + innerWidth - to - size.x;
			if (layout.top)
				y = top - above - size.y;
			else if (layout.bottom)
				y = top - innerHeight + below;
			Put(*item, x, y, size.x, size.y);
		}
		return;
	}

	const bool row = direction == Direction::Row;
	const float length = row ? innerWidth : innerHeight;
	// Gaps lie only between items. The maximum keeps the unsigned count from wrapping below 0 in
	// an empty box.
	float used = gap * float(std::max<size_t>(items.size(), 1) - 1);
	float shares = 0;
	std::vector<Vector2> sizes(items.size());
	for (size_t i = 0; i < items.size(); i++) {
		const Layout& layout = items[i]->layout;
		sizes[i] = Wanted(*items[i], innerWidth);
		used += row ? layout.margin.left + layout.margin.right : layout.margin.top + layout.margin.bottom;
		if (layout.grow > 0)
			shares += layout.grow;
		else
			used += row ? sizes[i].x : sizes[i].y;
	}
	const float rest = std::max(0.0f, length - used);
	float place = 0;
	// Growing items use up the whole rest, so `along` counts only when none grows.
	if (shares == 0)
		place = along == Place::Center ? rest / 2 : along == Place::End ? rest : 0;
	for (size_t i = 0; i < items.size(); i++) {
		Widget& item = *items[i];
		const Edges& margin = item.layout.margin;
		if (item.layout.grow > 0) {
			const float share = rest * item.layout.grow / shares;
			(row ? sizes[i].x : sizes[i].y) = share;
			// A share narrower than the first room can break a text into more lines, so the height
			// is measured again. The share has no margins in it, so this asks Measured and not
			// Wanted.
			if (row && item.layout.height <= 0)
				sizes[i].y = std::max(Measured(item, share).y, item.layout.minHeight);
		}
		// Across a row runs from top to bottom, across a column from left to right.
		const float before = row ? margin.top : margin.left;
		const float after = row ? margin.bottom : margin.right;
		const float across = (row ? innerHeight : innerWidth) - before - after;
		float& size = row ? sizes[i].y : sizes[i].x;
		const Place wish = Across(item, this->across);
		const bool fixed = row ? item.layout.height > 0 : item.layout.width > 0;
		// A size of its own beats Fill, and in a column maxWidth limits it: of 400 across, a
		// maxWidth of 250 leaves 250.
		if (wish == Place::Fill && !fixed)
			size = row || item.layout.maxWidth <= 0 ? across : std::min(across, item.layout.maxWidth);
		float shift = before;
		// A Fill item that stayed smaller than the room is centred: 250 of 400 moves by 75. One
		// that fills it does not move.
		if (wish == Place::Center || wish == Place::Fill)
			shift += (across - size) / 2;
		else if (wish == Place::End)
			shift += across - size;
		if (row) {
			place += margin.left;
			Put(item, left + place, top - shift - sizes[i].y, sizes[i].x, sizes[i].y);
			place += sizes[i].x + margin.right + gap;
		} else {
			place += margin.top;
			Put(item, left + shift, top - place - sizes[i].y, sizes[i].x, sizes[i].y);
			place += sizes[i].y + margin.bottom + gap;
		}
	}
}

void Box::PlaceNow() {
	// Fields may have changed without Invalidate, and the old sizes would be used again.
	ForgetSizes();
	// The boxes around it still get their round, as this one may have a new size. It comes before
	// PlaceRoot because it clears `placed`, which PlaceRoot sets again.
	Invalidate();
	PlaceRoot(*this);
}

// -- grids

std::vector<Node*> Grid::Cells() const {
	std::vector<Node*> cells;
	for (const auto& child : GetNode()->Children())
		if (child->ActiveSelf() && !child->Dying())
			cells.push_back(child.get());
	// Stable, so cells with equal names keep the order of the children.
	if (byName)
		std::stable_sort(cells.begin(), cells.end(), [](const Node* a, const Node* b) { return a->name < b->name; });
	return cells;
}

int Grid::PerLine(float room) const {
	if (perLine > 0)
		return perLine;
	const float inner = room - padding.left - padding.right;
	// The last cell needs no gap, so one gap is added to the room: 320 with cells of 100 and a gap
	// of 10 gives 330 / 110 = 3. Even a room that is too narrow holds one.
	return inner > 0 ? std::max(1, int((inner + gap) / (cellWidth + gap))) : 1;
}

Vector2 Grid::Natural(float room) const {
	const int count = int(Cells().size());
	const int line = std::max(1, PerLine(room));
	// Rounds up: 7 cells at 3 in a line need 3 lines.
	const int lines = (count + line - 1) / line;
	const auto length = [&](int cells, float size) { return cells > 0 ? float(cells) * (size + gap) - gap : 0; };
	// A set perLine keeps its full length even when cells are missing, so 2 cells at perLine 5
	// take the length of 5. Without it, the line is only as long as its cells.
	const int inLine = std::min(line, std::max(count, perLine));
	return {length(downFirst ? lines : inLine, cellWidth) + padding.left + padding.right,
	        length(downFirst ? inLine : lines, cellHeight) + padding.top + padding.bottom};
}

void Grid::Arrange() {
	const std::vector<Node*> cells = Cells();
	const int line = std::max(1, PerLine(width));
	const Rect bounds = Bounds();
	for (int i = 0; i < int(cells.size()); i++) {
		// With 3 in a line, cell 5 stands in column 2 and row 1, or with downFirst in column 1 and
		// row 2.
		const int column = downFirst ? i / line : i % line;
		const int row = downFirst ? i % line : i / line;
		const float x = bounds.x + padding.left + float(column) * (cellWidth + gap);
		const float y = bounds.y + bounds.height - padding.top - float(row) * (cellHeight + gap) - cellHeight;
		// A widget gets the size of the cell whatever its layout says. A node without one is set
		// on the middle of the cell.
		if (Widget* widget = cells[size_t(i)]->Get<Widget>())
			Put(*widget, x, y, cellWidth, cellHeight);
		else
			cells[size_t(i)]->SetPosition({x + cellWidth / 2, y + cellHeight / 2, cells[size_t(i)]->Position().z});
	}
}

// -- layouts

static const std::pair<std::string_view, Place> places[] = {
    {"start", Place::Start}, {"center", Place::Center}, {"end", Place::End}, {"fill", Place::Fill}};

static void ReadEdges(Attributes& attributes, std::string_view name, Edges& edges) {
	std::optional<float> all;
	attributes.Get(name, all);
	if (all)
		edges = {*all, *all, *all, *all};
	// The single sides are read after the common value so that they win: margin 8 with marginTop 2
	// gives 8, 2, 8, 8 in the order of Edges.
	const std::string base(name);
	attributes.Get(base + "Left", edges.left);
	attributes.Get(base + "Top", edges.top);
	attributes.Get(base + "Right", edges.right);
	attributes.Get(base + "Bottom", edges.bottom);
}

void Widget::Read(Attributes& attributes) {
	attributes.Get("width", layout.width);
	attributes.Get("height", layout.height);
	attributes.Get("minWidth", layout.minWidth);
	attributes.Get("maxWidth", layout.maxWidth);
	attributes.Get("minHeight", layout.minHeight);
	attributes.Get("grow", layout.grow);
	attributes.Get("place", layout.across, places);
	ReadEdges(attributes, "margin", layout.margin);
	attributes.Get("left", layout.left);
	attributes.Get("right", layout.right);
	attributes.Get("top", layout.top);
	attributes.Get("bottom", layout.bottom);
	attributes.Get("free", layout.free);
	attributes.Get("frame", frame);
	attributes.Get("color", color);
	// Read after the colour, so that it replaces only the alpha of that colour.
	attributes.Get("alpha", color.a);
	attributes.Get("depth", depth);
	attributes.Get("visible", visible);
	attributes.Get("pivot", pivot);
	// Written directly, without the notice and the Invalidate of SetSize. A side left at 0 is
	// found from the content when a root is placed.
	width = layout.width;
	height = layout.height;
}

void Box::Read(Attributes& attributes) {
	Widget::Read(attributes);
	attributes.Get("gap", gap);
	ReadEdges(attributes, "padding", padding);
	attributes.Get("along", along, places);
	attributes.Get("across", across, places);
}

void Grid::Read(Attributes& attributes) {
	Widget::Read(attributes);
	attributes.Get("cellWidth", cellWidth);
	attributes.Get("cellHeight", cellHeight);
	attributes.Get("perLine", perLine);
	attributes.Get("gap", gap);
	ReadEdges(attributes, "padding", padding);
	attributes.Get("downFirst", downFirst);
	attributes.Get("byName", byName);
}
