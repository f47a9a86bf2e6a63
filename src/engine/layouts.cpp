/*
 * Turns XML layouts into nodes, widgets and filled class fields. Build starts a walk in which
 * Make, MakeWindow, MakeUse and MakeChildren call each other, and parsed files stay in a cache for
 * the next use. Names and values gather in the Scope of the class around them, and Bind hands them
 * to that class once its children stand. An exception on the way destroys what Build has begun and
 * then goes on to the caller.
 */
#include "engine/layouts.h"

#include "engine/ahead.h"
#include "engine/attributes.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/curve.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/panel.h"
#include "engine/styles.h"
#include "engine/window.h"
#include "engine/xml.h"

#include <algorithm>
#include <map>

namespace fs = std::filesystem;

namespace {

// A static within the function is made at the first call, so classes can register from static
// initialisers of other files in whatever order those run.
std::map<std::string, ComponentClass, std::less<>>& Classes() {
	static std::map<std::string, ComponentClass, std::less<>> classes;
	return classes;
}

// A map leaves its entries in place when others are added. Make holds references to elements while
// a Use opens further layouts, so a container that moves its entries would break the walk.
std::map<std::string, XmlElement, std::less<>>& Documents() {
	static std::map<std::string, XmlElement, std::less<>> documents;
	return documents;
}

const XmlElement& Open(std::string_view name) {
	const auto known = Documents().find(name);
	if (known != Documents().end())
		return known->second;
	const fs::path file = Folders::Assets() / "layouts" / (std::string(name) + ".xml");
	// The right side is evaluated first, so an exception from ReadXml leaves no empty entry behind
	// that Exists would take for a layout.
	return Documents()[std::string(name)] = ReadXml(file.string());
}

// The widgets that a layout can name. Each comes with the steps that its class takes.
struct WidgetClass {
	std::string_view element;
	ComponentClass info;
};

// The `make` of a ComponentClass takes no arguments, so each direction needs a function of its
// own.
template<Direction direction>
std::unique_ptr<Component> MakeBox() {
	return std::make_unique<Box>(direction);
}

// Make looks up element names here. Window, Use and Value are handled apart from this table. Panel
// is a Column box to which Make adds a Panel component.
const WidgetClass widgetClasses[] = {
    {"Row", {&MakeBox<Direction::Row>, PhasesOf<Box>()}},
    {"Column", {&MakeBox<Direction::Column>, PhasesOf<Box>()}},
    {"Layers", {&MakeBox<Direction::Layers>, PhasesOf<Box>()}},
    {"Panel", {&MakeBox<Direction::Column>, PhasesOf<Box>()}},
    {"Space", ClassOf<Widget>()},
    {"Grid", ClassOf<Grid>()},
    {"Label", ClassOf<Label>()},
    {"Sprite", ClassOf<Sprite>()},
    {"Texture", ClassOf<Texture>()},
    {"ClipSprite", ClassOf<ClipSprite>()},
    {"PolygonGraph", ClassOf<PolygonGraph>()},
    {"Button", ClassOf<Button>()},
    {"Toggle", ClassOf<Toggle>()},
    {"Slider", ClassOf<Slider>()},
    {"ProgressBar", ClassOf<ProgressBar>()},
    {"TextField", ClassOf<TextField>()},
    {"ScrollView", ClassOf<ScrollView>()},
};

std::string KnownElements() {
	std::string names = "Window, Use, Value";
	for (const WidgetClass& widget : widgetClasses)
		names += ", " + std::string(widget.element);
	return names;
}

// The part of a layout that belongs to one class: its names and values fill the fields of that class.
struct Scope {
	// Null in the scope that Build opens, since no class stands around the outermost element.
	Component* owner = nullptr;
	const Scope* outer = nullptr;
	std::vector<std::pair<std::string, Node*>> names;
	struct Value {
		std::string name;
		std::string text;
		int line;
		// Set by LayoutBinder; Bind refuses values that are still unused.
		bool used = false;
	};
	std::vector<Value> values;
};

// The order runs from the innermost class outward.
std::vector<Component*> Owners(const Scope& innermost) {
	std::vector<Component*> owners;
	for (const Scope* scope = &innermost; scope; scope = scope->outer)
		if (scope->owner)
			owners.push_back(scope->owner);
	return owners;
}

// Answers the BindFields of a class from one Scope: nodes by name, plain values from Value
// elements. It keeps references to the scope and the file name, so it must not outlive them.
class LayoutBinder : public Binder {
public:
	LayoutBinder(Scope& scope, const std::string& file, int line, std::string className)
	    : scope(scope), file(file), line(line), className(std::move(className)) {}

	using Binder::Field;
	void Field(std::string_view name, float& value) override { Read(name, value); }
	void Field(std::string_view name, int& value) override { Read(name, value); }
	void Field(std::string_view name, bool& value) override { Read(name, value); }
	void Field(std::string_view name, std::string& value) override { Read(name, value); }
	void Field(std::string_view name, Color& value) override { Read(name, value); }
	void Field(std::string_view name, Curve& value) override { Read(name, value); }

protected:
	// Several nodes can share a name, such as the named copies of a Use with count 3, and they
	// come in the order in which they were made. Other scopes are not searched.
	std::vector<Node*> Named(std::string_view name, bool) override {
		std::vector<Node*> nodes;
		for (const auto& [known, node] : scope.names)
			if (known == name)
				nodes.push_back(node);
		return nodes;
	}

	void Missing(std::string_view name, const std::string& type) override {
		const bool named = !Named(name, true).empty();
		throw FileError(file, line,
		                (named ? "\"" + std::string(name) + "\" is of another kind than the field of "
		                       : "expected an element named \"" + std::string(name) + "\" for the field of ") +
		                    className + " (" + type + ")");
	}

private:
	template<class T>
	void Read(std::string_view name, T& field) {
		// The first Value with the name fills the field; a second one of that name stays unused
		// and makes Bind fail. The text goes through Attributes, so it is read as an attribute
		// would be, and with the line of the Value.
		for (Scope::Value& value : scope.values) {
			if (value.name != name)
				continue;
			value.used = true;
			Attributes attributes(file, value.line, "Value", {{value.name, value.text}});
			attributes.Get(name, field);
			return;
		}
		throw FileError(file, line,
		                "expected a Value named \"" + std::string(name) + "\" for the field of " + className);
	}

	Scope& scope;
	const std::string& file;
	int line;
	std::string className;
};

Node* Make(const XmlElement& element, Node* parent, Scope& scope, const XmlElement* use = nullptr);

// The attributes of an element; those of the place that uses a template go first.
Attributes Read(const XmlElement& element, const XmlElement* use = nullptr) {
	// A Use with width 50 on a template with width 80 and height 20 gives width 50 and height 20.
	// `layout` and `count` concern only the Use itself and are left out.
	std::vector<Attributes::Entry> entries;
	if (use)
		std::copy_if(use->entries.begin(), use->entries.end(), std::back_inserter(entries),
		             [](const Attributes::Entry& entry) { return entry.name != "layout" && entry.name != "count"; });
	for (const Attributes::Entry& own : element.entries)
		if (std::none_of(entries.begin(), entries.end(),
		                 [&](const Attributes::Entry& entry) { return entry.name == own.name; }))
			entries.push_back(own);
	return Attributes(element.file, element.line, element.name, std::move(entries));
}

// An empty name passes without a style; only a name that was given and not found is an error.
template<class Style>
void Check(const Attributes& attributes, const Style* style, const std::string& name,
           std::string (Styles::*known)() const) {
	if (!style && !name.empty())
		attributes.Fail("expected one of the styles " + (Layouts::GetStyles().*known)() + ", not \"" + name + "\"");
}

// A frame gives the room around its content, unless the layout says otherwise.
void TakeFrame(Widget& widget, const FrameStyle& style) {
	if (Box* box = dynamic_cast<Box*>(&widget)) {
		box->padding = {style.paddingLeft, style.paddingTop, style.paddingRight, style.paddingBottom};
		box->gap = style.gap;
	}
	widget.layout.width = style.width;
	widget.layout.height = style.height;
}

// Reads the widget, after what its styles say of sizes. A style that does not exist is refused here.
void Fill(Widget& widget, Attributes& attributes) {
	const Styles& styles = Layouts::GetStyles();
	std::string frame, style;
	attributes.Get("frame", frame);
	const FrameStyle* ground = styles.Frame(frame);
	Check(attributes, ground, frame, &Styles::FrameNames);
	if (dynamic_cast<Button*>(&widget)) {
		attributes.Get("style", style);
		const ButtonStyle* button = styles.Button(style);
		Check(attributes, button, style, &Styles::ButtonNames);
		// A Button takes its room from the frame of its normal state, in place of the one named by
		// `frame`.
		ground = button ? styles.Frame(button->normal.frame) : ground;
	} else if (dynamic_cast<Label*>(&widget)) {
		attributes.Get("style", style);
		Check(attributes, styles.Text(style), style, &Styles::TextNames);
	} else if (dynamic_cast<ProgressBar*>(&widget)) {
		attributes.Get("style", style);
		// Check gets the empty name and not the default, so a missing "progress" bar is no error
		// and leaves `ground` as it was.
		const BarStyle* bar = styles.Bar(style.empty() ? "progress" : style);
		Check(attributes, bar, style, &Styles::BarNames);
		ground = bar ? styles.Frame(bar->trough) : ground;
	} else if (dynamic_cast<Slider*>(&widget)) {
		attributes.Get("style", style);
		const BarStyle* bar = styles.Bar(style.empty() ? "slider" : style);
		Check(attributes, bar, style, &Styles::BarNames);
		// It is as high as its knob.
		if (const FrameStyle* knob = bar ? styles.Frame(bar->knob) : nullptr)
			widget.layout.height = knob->height;
	} else if (dynamic_cast<TextField*>(&widget)) {
		attributes.Get("textStyle", style);
		Check(attributes, styles.Text(style), style, &Styles::TextNames);
		// Without the attribute, the frame that the field already carries counts.
		if (frame.empty())
			ground = styles.Frame(widget.frame);
	}
	// Swapping these two steps would let the style overwrite sizes written in the layout.
	if (ground)
		TakeFrame(widget, *ground);
	widget.Read(attributes);
}

void ReadNode(Node& node, Attributes& attributes) {
	bool active = true;
	float scale = 1;
	attributes.Get("active", active);
	attributes.Get("layer", node.layer);
	attributes.Get("scale", scale);
	node.SetScale(scale);
	node.SetActive(active);
}

// Fail must not return, as `info` is used right after it. The plain pointer is taken before the
// component moves into the node, which owns it from then on.
Component* AddClass(const XmlElement& element, Node& node, const std::string& className) {
	const ComponentClass* info = FindClass(className);
	if (!info)
		element.Fail("there is no class " + className + " for layouts");
	std::unique_ptr<Component> component = info->make();
	Component* owner = component.get();
	node.AddComponent(std::move(component), info->phases);
	return owner;
}

// The value stays text until Bind, because only the field of the class tells its type.
void ReadValue(const XmlElement& element, Scope& scope) {
	Attributes attributes = Read(element);
	Scope::Value value{{}, {}, element.line};
	attributes.Get("name", value.name);
	attributes.Get("is", value.text);
	attributes.Finish();
	scope.values.push_back(std::move(value));
}

// Another layout in this place, as often as asked for.
void MakeUse(const XmlElement& element, Node* node, Scope& scope) {
	Attributes attributes = element.Read();
	std::string layout;
	int count = 1;
	attributes.Get("layout", layout);
	attributes.Get("count", count);
	if (!Layouts::Exists(layout))
		element.Fail("there is no layout \"" + layout + "\"");
	// A count of 0 or less makes nothing. The element goes along as `use`, so its other attributes
	// reach the outermost widget of the copy.
	for (int i = 0; i < count; i++)
		Make(Open(layout), node, scope, &element);
}

// The parts that windows share stand in layouts of their own.
void Attach(std::string_view layout, Node& body, Scope& scope, const std::string& title) {
	// The part is made in the window's scope, so its named elements can fill fields of the
	// window's class. With an empty title the label keeps its own text.
	Node* part = Make(Open(layout), &body, scope);
	if (Label* label = part->GetInChildren<Label>(); label && !title.empty())
		label->SetLayoutText(title);
}

void MakeChildren(const XmlElement& element, Node* node, Scope& scope) {
	for (const XmlElement& child : element.children) {
		const std::string_view kind = child.name;
		if (kind == "Value")
			ReadValue(child, scope);
		else if (kind == "Use")
			MakeUse(child, node, scope);
		else
			Make(child, node, scope);
	}
}

// Needs a scope with an owner, and its children must be made already, since BindFields looks for
// them by name.
void Bind(const XmlElement& element, Scope& scope, const std::string& className) {
	LayoutBinder binder(scope, element.file, element.line, className);
	scope.owner->BindFields(binder);
	for (const Scope::Value& value : scope.values)
		if (!value.used)
			throw FileError(element.file, value.line, className + " has no field " + value.name);
}

Node* MakeWindow(const XmlElement& element, Node* parent) {
	Attributes attributes = Read(element);
	std::string name, className, title, frame = "window", behind = "shadow";
	attributes.Get("name", name);
	// Without a `class` attribute the name serves as class: a window named "Shop" needs a
	// registered class Shop.
	className = name;
	attributes.Get("class", className);
	const bool titled = attributes.Has("title");
	attributes.Get("title", title);
	bool closes = true;
	attributes.Get("close", closes);
	attributes.Get("frame", frame);
	attributes.Get("behind", behind); // it covers the screen at once, while the window still grows

	Node* window = parent->AddChild(name);
	// This scope has no outer one, so a window within another layout neither sees nor adds to the
	// names around it.
	Scope scope;
	scope.owner = AddClass(element, *window, className);
	if (!dynamic_cast<Window*>(scope.owner))
		element.Fail(className + " is no window");
	attributes.SetOwners(Owners(scope));
	window->Add<Panel>();
	Box* whole = window->Add<Box>(Direction::Layers);
	whole->layout.left = whole->layout.right = whole->layout.top = whole->layout.bottom = 0;

	Node* shadow = window->AddChild("Shadow");
	Widget* dark = shadow->Add<Widget>();
	dark->frame = behind;
	dark->layout.across = Place::Fill;
	shadow->Add<TouchArea>();

	Node* body = window->AddChild("Body");
	body->Add<Panel>();
	body->Add<Box>(Direction::Layers);
	Node* content = body->AddChild("Content");
	Box* column = content->Add<Box>(Direction::Column);
	column->layout.across = Place::Fill;
	column->frame = frame;
	// Fill knows only a frame that the attribute names, so the default "window" gives its room
	// here, before Fill reads the attributes over it.
	if (const FrameStyle* usual = Layouts::GetStyles().Frame(frame))
		TakeFrame(*column, *usual);
	Fill(*column, attributes);
	// The body has the size, so that the plates over its edges follow it.
	body->Get<Box>()->layout.width = column->layout.width;
	body->Get<Box>()->layout.height = column->layout.height;
	// A width of 600 read into the column has moved to the body by now, and the column goes back
	// to 0.
	column->layout.width = column->layout.height = 0;
	// A window as high as the screen names its distances from the edges instead.
	std::swap(body->Get<Box>()->layout.top, column->layout.top);
	std::swap(body->Get<Box>()->layout.bottom, column->layout.bottom);
	attributes.Finish();

	// This must follow Fill, which sets the padding: 20 from the frame becomes 48. A title that is
	// present but empty still gets its plate.
	if (titled) {
		// The plate reaches into the window as far as it stands out of it.
		column->padding.top += 28;
		Attach("parts/WindowTitle", *body, scope, title);
	}
	if (closes)
		Attach("parts/WindowClose", *body, scope, {});
	MakeChildren(element, content, scope);
	Bind(element, scope, className);
	return window;
}

Node* Make(const XmlElement& element, Node* parent, Scope& scope, const XmlElement* use) {
	const std::string_view kind = element.name;
	if (kind == "Window")
		return MakeWindow(element, parent);
	const auto widget = std::find_if(std::begin(widgetClasses), std::end(widgetClasses),
	                                 [&](const WidgetClass& known) { return known.element == kind; });
	if (widget == std::end(widgetClasses))
		element.Fail("expected one of " + KnownElements() + ", not " + std::string(kind));

	Attributes attributes = Read(element, use);
	std::string name(kind);
	attributes.Get("name", name);
	Node* node = parent->AddChild(name);
	// Only a name that was written down is recorded; the fallback, the kind of the element, serves
	// the node alone. It goes into the surrounding scope even if the element has a class of its
	// own, so the outer class can bind the node.
	if (attributes.Has("name"))
		scope.names.emplace_back(name, node);

	// A class of its own opens a scope of its own.
	Scope own;
	Scope* inner = &scope;
	std::string className;
	attributes.Get("class", className);
	if (!className.empty()) {
		own.outer = &scope;
		own.owner = AddClass(element, *node, className);
		inner = &own;
	}
	// Comes before Fill, so that the classes are known while the widget reads its attributes.
	attributes.SetOwners(Owners(*inner));

	node->AddComponent(widget->info.make(), widget->info.phases);
	Fill(*node->Get<Widget>(), attributes);
	// GetOrAdd takes a Panel that is already on the node instead of adding a second one.
	if (kind == "Panel" || kind == "ScrollView")
		node->GetOrAdd<Panel>()->Read(attributes);
	ReadNode(*node, attributes);
	if (attributes.Has("opens"))
		attributes.Get("opens", node->Add<WayTo>()->window);
	attributes.Finish();
	// With a class of its own, the names and values of the children belong to that class, and Bind
	// has to wait until they are made.
	MakeChildren(element, node, *inner);
	if (inner == &own)
		Bind(element, own, className);
	return node;
}

Node* Build(const XmlElement& layout, Node* parent, bool hidden = false) {
	const Building building(*parent);
	// Older children are spared by the clean-up: if 2 stood there before, it starts at index 2.
	const int before = parent->ChildCount();
	try {
		Scope scope;
		Node* node = Make(layout, parent, scope);
		// Must come after Make, because ReadNode sets the active state itself.
		if (hidden)
			node->SetActive(false);
		return node;
	} catch (...) {
		// What stands there so far is of no use to anybody.
		for (int i = before; i < parent->ChildCount(); i++)
			Destroy(parent->Child(size_t(i)));
		throw;
	}
}

} // namespace

// A name that is taken keeps its first class, and the call returns false.
bool RegisterClass(std::string_view name, ComponentClass info) {
	return Classes().emplace(std::string(name), info).second;
}

// The pointer stays good, because map entries do not move and no class is ever removed.
const ComponentClass* FindClass(std::string_view name) {
	const auto found = Classes().find(name);
	return found == Classes().end() ? nullptr : &found->second;
}

Node* Layouts::Load(std::string_view name, Node* parent) {
	return Build(Open(name), parent);
}

Node* Layouts::LoadHidden(std::string_view name, Node* parent) {
	return Build(Open(name), parent, true);
}

Node* Layouts::LoadText(std::string_view name, std::string_view xml, Node* parent) {
	// The parsed text is a temporary that lives until Build returns. It does not enter the cache,
	// so the same name can be loaded again with other content.
	return Build(ReadXmlText(std::string(xml), std::string(name)), parent);
}

bool Layouts::Exists(std::string_view name) {
	return Documents().contains(name) || fs::exists(Folders::Assets() / "layouts" / (std::string(name) + ".xml"));
}

std::vector<std::string> Layouts::Names() {
	std::vector<std::string> names;
	// The iterator does not enter subfolders and promises no order, hence the sorting. It throws
	// if the folder is missing.
	for (const auto& file : fs::directory_iterator(Folders::Assets() / "layouts"))
		if (file.path().extension() == ".xml")
			names.push_back(file.path().stem());
	std::sort(names.begin(), names.end());
	return names;
}

const Styles& Layouts::GetStyles() {
	// Loaded once, at the first call. If Load throws, the static stays unset and the next call
	// tries again.
	static const Styles styles = [] {
		Styles read;
		read.Load(Folders::Assets() / "styles");
		return read;
	}();
	return styles;
}

// The default hides the window and ignores the answer; being a plain pointer, it can be replaced
// by another function.
void (*Window::close)(Window&, Answer) = [](Window& window, Answer) { window.SetActive(false); };
