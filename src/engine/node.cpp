/*
 * Runs the scene tree: who owns whom, when components are made, shown, hidden and destroyed, and
 * where nodes lie in the world. While a Building lives, added components and added or switched
 * nodes wait, marked up to the root; when the outermost ends, it makes what waits and then shows
 * it. Counts of steppers are added up through the ancestors at once, and activeInTree is handed
 * down by Refresh or RefreshNew. World matrices are forgotten downwards by Moved and worked out
 * again when asked for. Destroy marks and queues, while SayFarewell tells a whole subtree that it
 * ends.
 */
#include "engine/node.h"

#include "engine/game.h"
#include "engine/log.h"
#include "engine/tree_changes.h"
#include "engine/type_name.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <typeinfo>

static int32_t lastId = 0;

// Callers raise the counter through the reference. Here it only grows, when the steppers of a
// phase or their order may have changed.
int64_t& TreeChanges(Phase phase) {
	static std::array<int64_t, phaseCount> changes{};
	return changes[size_t(phase)];
}

// Bit n of the mask becomes the count of phase n: a mask of 2 gives 0 for phase 0 and 1 for phase
// 1.
static std::array<int32_t, phaseCount> CountsOf(uint8_t phases) {
	std::array<int32_t, phaseCount> counts{};
	for (size_t phase = 0; phase < phaseCount; phase++)
		counts[phase] = phases >> phase & 1;
	return counts;
}

// The description is passed as a function, so the walk up for the path is made only if Guard asks
// for it.
static void Tell(Component& component, void (Component::*call)()) {
	Log::Guard([&] { (component.*call)(); },
	           [&] {
		           return TypeName(typeid(component)) + " on " +
		                  (component.GetNode() ? component.GetNode()->Path() : "");
	           });
}

// -- components

bool Component::Active() const {
	return enabled && node && node->Active();
}

void Component::SetEnabled(bool on) {
	if (enabled == on)
		return;
	enabled = on;
	if (node)
		node->RefreshComponent(*this);
}

void Component::SetActive(bool on) {
	node->SetActive(on);
}

// The early return keeps the counts balanced: resting twice would otherwise take the phases off
// twice. Without a node only the flag changes, and AddComponent counts later.
void Component::SetResting(bool on) {
	if (resting == on)
		return;
	resting = on;
	if (node)
		node->CountSteppers(CountsOf(phases), on ? -1 : 1);
}

void Node::AddComponent(std::unique_ptr<Component> component, uint8_t phases) {
	Component& added = *component;
	// Set before anything is counted or told, since StepsNow and the component's own calls may
	// need them.
	added.node = this;
	added.phases = phases;
	components.push_back(std::move(component));
	CountSteppers(CountsOf(added.StepsNow()), 1);
	if (Game::Current().building)
		return MarkNew();
	// Set before the call, so that a notification raised from within Made already reaches this
	// component. Shown comes after Made, through RefreshComponent.
	added.made = true;
	Tell(added, &Component::Made);
	RefreshComponent(added);
}

void Node::RemoveComponent(Component* component) {
	const auto place = std::find_if(components.begin(), components.end(),
	                                [&](const auto& candidate) { return candidate.get() == component; });
	if (place == components.end())
		return;
	if (component->shown) {
		component->shown = false;
		Tell(*component, &Component::Hidden);
	}
	if (component->made)
		Tell(*component, &Component::Destroyed);
	// Counted after the calls, as they may have changed whether it rests; what is taken off is
	// what is still counted.
	CountSteppers(CountsOf(component->StepsNow()), -1);
	component->Leave();
	// Looked up again, because Hidden or Destroyed may have added or removed components and left
	// the first iterator stale.
	components.erase(std::find_if(components.begin(), components.end(),
	                              [&](const auto& candidate) { return candidate.get() == component; }));
}

// Adds the counts to this node and every ancestor. A subtree with 3 steppers in a phase raises
// each of them by 3, but the change counter by 1.
void Node::CountSteppers(const std::array<int32_t, phaseCount>& counts, int sign) {
	for (size_t phase = 0; phase < phaseCount; phase++) {
		if (counts[phase] == 0)
			continue;
		TreeChanges(Phase(phase))++;
		for (Node* node = this; node; node = node->parent)
			node->steppers[phase] += sign * counts[phase];
	}
}

// Shown is the sum of three conditions, and a call goes out only when the result flips. The flag
// is stored before the call, so a refresh from within it finds nothing left to do.
void Node::RefreshComponent(Component& component) {
	const bool shows = component.made && component.enabled && activeInTree;
	if (shows == component.shown)
		return;
	component.shown = shows;
	for (int phase = 0; phase < phaseCount; phase++)
		TreeChanges(Phase(phase)) += component.StepsNow() >> phase & 1;
	// Until it has started, each showing puts it in the queue; Shown is told right away and does
	// not wait for the start.
	if (shows && !component.started)
		Game::Current().toStart.emplace_back(&component);
	Tell(component, shows ? &Component::Shown : &Component::Hidden);
}

// The marks must reach the top, since MakeAll turns back at the first node without one.
void Node::MarkNew() {
	for (Node* node = this; node; node = node->parent)
		node->hasNew = true;
}

// Loops by index, since Made may add components or children and move the vectors. The marks stay
// set here, because RefreshNew still needs them to find its way.
void Node::MakeAll() {
	if (dying || !hasNew)
		return;
	for (size_t i = 0; i < components.size(); i++)
		if (!components[i]->made) {
			// Set first, so that a nested round started by this Made does not make the component
			// twice.
			components[i]->made = true;
			Tell(*components[i], &Component::Made);
		}
	for (size_t i = 0; i < children.size(); i++)
		children[i]->MakeAll();
}

Building::Building(Node& root) : root(&root) {
	Game::Current().building++;
}

Building::~Building() {
	Game& game = Game::Current();
	// Inner buildings leave the work to the outermost, which starts at its own root; what they
	// built must lie below that to be reached here.
	if (--game.building > 0)
		return;
	// Code that makes nodes from within `Made` starts a new round of its own.
	if (root) {
		// All are made before the first is shown, so Shown can count on components made elsewhere
		// in the subtree.
		root->MakeAll();
		root->RefreshNew(false);
	}
	// Nodes that were moved while still unmade may have slipped past the walk above. The list is
	// taken out first, so that moves during these calls go into a fresh one; a Ref may have become
	// empty meanwhile.
	for (const Ref<Node>& moved : std::exchange(game.movedUnmade, {}))
		if (moved) {
			moved->MakeAll();
			moved->RefreshNew(false);
		}
}

// -- the tree

Node::Node(std::string name) : name(std::move(name)), id(++lastId) {}

Node::~Node() {
	SayFarewell();
}

// Tells this node's components, then the children. The flag makes it run once, though the
// destructor of each child calls it again.
void Node::SayFarewell() {
	if (left)
		return;
	left = true;
	dying = true;
	for (size_t i = 0; i < components.size(); i++) {
		Component& component = *components[i];
		component.dying = true;
		if (component.shown) {
			component.shown = false;
			Tell(component, &Component::Hidden);
		}
		if (component.made)
			Tell(component, &Component::Destroyed);
	}
	for (size_t i = 0; i < children.size(); i++)
		children[i]->SayFarewell();
	// Refs are cut only after the children have been told, so their last calls can still reach
	// this node and its components.
	for (const auto& component : components)
		component->Leave();
	Leave();
}

Node* Node::AddChild(std::string childName) {
	return Adopt(std::make_unique<Node>(std::move(childName)));
}

// Takes a node that has no parent. Its counts go to all new ancestors, its world matrix is
// forgotten, and it is refreshed last, when the links are complete.
Node* Node::Adopt(std::unique_ptr<Node> child) {
	Node* added = child.get();
	added->parent = this;
	// Layer 0 counts as not set. Only the added node takes over the layer, not those below it.
	if (added->layer == 0)
		added->layer = layer;
	children.push_back(std::move(child));
	CountSteppers(added->steppers, 1);
	added->Moved();
	Game& game = Game::Current();
	if (game.building) {
		added->MarkNew();
	} else {
		// Happens when Made moves a node whose own components are still waiting; the Building that
		// is ending picks it up from this list.
		if (added->hasNew)
			game.movedUnmade.emplace_back(added);
		added->Refresh();
	}
	NotifyChildren();
	return added;
}

std::unique_ptr<Node> Node::Detach() {
	Node* from = parent;
	if (!from)
		throw std::logic_error("the root cannot leave the tree");
	// From the end: what pools of thousands give away is what they got last.
	const auto place = std::find_if(from->children.rbegin(), from->children.rend(),
	                                [&](const auto& child) { return child.get() == this; });
	// The pointer is taken out first, so that the erase removes an empty entry and not the node.
	std::unique_ptr<Node> self = std::move(*place);
	// The base of a reverse iterator lies one behind its element, hence the step: for the last
	// child this gives end() - 1.
	from->children.erase(std::next(place).base());
	from->CountSteppers(steppers, -1);
	parent = nullptr;
	from->NotifyChildren();
	return self;
}

void Node::SetParent(Node* newParent) {
	if (newParent == parent)
		return;
	if (newParent->IsBelow(this))
		throw std::logic_error("a node cannot go below itself");
	// Place, scale and turn are read while the old parent still counts; after Detach they would be
	// lost.
	const Vector3 place = WorldPosition();
	const Vector3 oldScale = parent->WorldScale();
	const float turn = parent->WorldTurn();
	newParent->Adopt(Detach());
	SetWorldPosition(place);
	const Vector3 newScale = newParent->WorldScale();
	// Own scale 2 below a world scale of 3, moved below one of 1.5, becomes 2 * 3 / 1.5 = 4. Below
	// scale 0 nothing can make up for it, so the own scale stays.
	const auto keep = [](float own, float old, float now) { return now == 0 ? own : own * old / now; };
	SetScale({keep(scale.x, oldScale.x, newScale.x), keep(scale.y, oldScale.y, newScale.y),
	          keep(scale.z, oldScale.z, newScale.z)});
	// Only the turn about z is made up for: 10 below 30, moved below 15, becomes 25.
	SetAngles({angles.x, angles.y, angles.z + turn - newParent->WorldTurn()});
}

void Node::SetParentAndReset(Node* newParent) {
	if (newParent != parent) {
		if (newParent->IsBelow(this))
			throw std::logic_error("a node cannot go below itself");
		newParent->Adopt(Detach());
	}
	// Written straight into the fields, so that the one Moved below serves for all three.
	position = {};
	scale = {1, 1, 1};
	angles = {};
	Moved();
	// Whoever arranges its children puts it back to its place, also when it has been there before.
	newParent->NotifyChildren();
}

Node* Node::Root() {
	Node* node = this;
	while (node->parent)
		node = node->parent;
	return node;
}

Node* Node::Child(size_t index) const {
	return index < children.size() ? children[index].get() : nullptr;
}

Node* Node::Child(std::string_view childName) const {
	for (const auto& child : children)
		if (child->name == childName)
			return child.get();
	return nullptr;
}

// Empty parts are skipped and an empty path gives the node itself. "/UI Root//Windows" goes to the
// root, then to its child "UI Root", then to "Windows" below that.
Node* Node::Find(std::string_view path) {
	Node* node = this;
	if (path.starts_with('/')) {
		node = Root();
		path.remove_prefix(1);
	}
	while (node && !path.empty()) {
		// Without a further slash find gives npos, which min cuts to the length, so the last part
		// is the whole rest.
		const size_t end = std::min(path.find('/'), path.size());
		if (end > 0)
			node = node->Child(path.substr(0, end));
		path.remove_prefix(std::min(end + 1, path.size()));
	}
	return node;
}

// Looks at the direct children first, then goes down each in turn: A/B/X is found before C/X when
// A precedes C.
Node* Node::FindBelow(std::string_view wanted) const {
	if (Node* child = Child(wanted))
		return child;
	for (const auto& child : children)
		if (Node* found = child->FindBelow(wanted))
			return found;
	return nullptr;
}

// Begins with the root's own name, whereas Find with a leading slash begins among the root's
// children.
std::string Node::Path() const {
	return parent ? parent->Path() + "/" + name : name;
}

int Node::SiblingIndex() const {
	if (!parent)
		return 0;
	const auto place = std::find_if(parent->children.begin(), parent->children.end(),
	                                [&](const auto& child) { return child.get() == this; });
	return int(place - parent->children.begin());
}

void Node::SetSiblingIndex(int index) {
	if (!parent)
		return;
	auto& siblings = parent->children;
	// Order matters only to phases in which something here or below steps.
	for (size_t phase = 0; phase < phaseCount; phase++)
		TreeChanges(Phase(phase)) += steppers[phase] != 0;
	const int from = SiblingIndex();
	const int to = std::clamp(index, 0, int(siblings.size()) - 1);
	// The node is rotated to its place and the ones between move up by one: in a b c d, moving 0
	// to 2 gives b c a d, and moving 3 to 1 gives a d b c.
	if (from < to)
		std::rotate(siblings.begin() + from, siblings.begin() + from + 1, siblings.begin() + to + 1);
	else
		std::rotate(siblings.begin() + to, siblings.begin() + from, siblings.begin() + from + 1);
	parent->NotifyChildren();
}

bool Node::IsBelow(const Node* ancestor) const {
	for (const Node* node = this; node; node = node->parent)
		if (node == ancestor)
			return true;
	return false;
}

// Components not yet made are passed over, so this never comes before Made.
void Node::NotifyChildren() {
	for (size_t i = 0; i < components.size(); i++)
		if (components[i]->made && !components[i]->dying)
			Tell(*components[i], &Component::ChildrenChanged);
}

void Node::NotifySize(bool parentToo) {
	for (size_t i = 0; i < components.size(); i++)
		if (components[i]->made && !components[i]->dying)
			Tell(*components[i], &Component::SizeChanged);
	if (parentToo && parent && !dying)
		parent->NotifyChildren();
}

// -- switches

void Node::SetActive(bool on) {
	if (active == on)
		return;
	active = on;
	if (Game::Current().building)
		MarkNew();
	else
		Refresh();
	if (parent)
		parent->NotifyChildren();
}

// Parents come before children, which read the parent's result. A node with no parent that is not
// the root counts as inactive, whatever its own switch says.
void Node::Refresh() {
	activeInTree = active && (isRoot || (parent && parent->activeInTree));
	// What a call shows or hides meanwhile has been told already, so that this finds nothing to do there.
	for (size_t i = 0; i < components.size(); i++)
		RefreshComponent(*components[i]);
	for (size_t i = 0; i < children.size(); i++)
		children[i]->Refresh();
}

// Goes down only where something is new or where the activity changed, and passes such a change on
// to everything below.
void Node::RefreshNew(bool changed) {
	const bool was = std::exchange(activeInTree, active && (isRoot || (parent && parent->activeInTree)));
	changed = changed || was != activeInTree;
	// The exchange stands first so that the mark is cleared even when the change alone would be
	// reason enough to go on.
	if (!std::exchange(hasNew, false) && !changed)
		return;
	for (size_t i = 0; i < components.size(); i++)
		RefreshComponent(*components[i]);
	for (size_t i = 0; i < children.size(); i++)
		children[i]->RefreshNew(changed);
}

void Node::KeepAcrossScenes() {
	lasting = true;
	Node* root = Root();
	// Becomes a direct child of the root, keeping its place; one that is there already only gets
	// the flag.
	if (parent && parent != root)
		SetParent(root);
}

// -- place

void Node::SetPosition(Vector3 place) {
	if (place == position)
		return;
	position = place;
	Moved();
}

void Node::SetScale(Vector3 factors) {
	if (factors == scale)
		return;
	scale = factors;
	Moved();
}

void Node::SetAngles(Vector3 degrees) {
	if (degrees == angles)
		return;
	angles = degrees;
	Moved();
}

void Node::Moved() {
	// Whoever knows its own place has asked its parent for one, so there is nothing to forget below.
	if (!worldKnown)
		return;
	worldKnown = false;
	for (const auto& child : children)
		child->Moved();
}

namespace {

constexpr float degree = 3.14159265358979f / 180;

struct Turned {
	float m[3][3];
};

// Turns about z first, then x, then y.
Turned TurnedBy(Vector3 angles) {
	if (angles == Vector3())
		return {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};
	const float cx = std::cos(angles.x * degree), sx = std::sin(angles.x * degree);
	const float cy = std::cos(angles.y * degree), sy = std::sin(angles.y * degree);
	const float cz = std::cos(angles.z * degree), sz = std::sin(angles.z * degree);
	// Turn reads the angles back from the entries with a single product, such as -sx in the middle
	// row, so both must change together.
	return {{{cy * cz + sy * sx * sz, sy * sx * cz - cy * sz, sy * cx},
	         {cx * sz, cx * cz, -sx},
	         {cy * sx * sz - sy * cz, sy * sz + cy * sx * cz, cy * cx}}};
}

} // namespace

void Node::Turn(Vector3 degrees) {
	// Turns about z alone are simply added, which also keeps angles past 180: 170 and 30 give 200,
	// not -160.
	if (angles.x == 0 && angles.y == 0 && degrees.x == 0 && degrees.y == 0) {
		SetAngles({0, 0, angles.z + degrees.z});
		return;
	}
	// The new turn stands on the right, which makes it work about the node's own axes.
	const Turned a = TurnedBy(angles), b = TurnedBy(degrees);
	Turned c{};
	for (int row = 0; row < 3; row++)
		for (int column = 0; column < 3; column++)
			for (int i = 0; i < 3; i++)
				c.m[row][column] += a.m[row][i] * b.m[i][column];
	// Rounding can push the entry slightly past 1, for which asin would give NaN.
	const float x = std::asin(std::clamp(-c.m[1][2], -1.0f, 1.0f));
	SetAngles({x / degree, std::atan2(c.m[0][2], c.m[2][2]) / degree, std::atan2(c.m[1][0], c.m[1][1]) / degree});
}

const Node::Matrix& Node::World() const {
	if (worldKnown)
		return world;
	// The parents are asked below, so a known matrix implies known ones above it. Moved relies on
	// this when it stops early.
	worldKnown = true;
	const Turned turned = TurnedBy(angles);
	const float factors[3] = {scale.x, scale.y, scale.z};
	const float place[3] = {position.x, position.y, position.z};
	Matrix own;
	for (int row = 0; row < 3; row++) {
		for (int column = 0; column < 3; column++)
			own.m[row][column] = turned.m[row][column] * factors[column];
		own.m[row][3] = place[row];
	}
	if (!parent) {
		world = own;
		return world;
	}
	const Matrix& above = parent->World();
	for (int row = 0; row < 3; row++)
		for (int column = 0; column < 4; column++) {
			// The fourth column also takes the parent's place: 3 below a parent at 10 with scale 2
			// lands at 10 + 2 * 3 = 16.
			float sum = column == 3 ? above.m[row][3] : 0;
			for (int i = 0; i < 3; i++)
				sum += above.m[row][i] * own.m[i][column];
			world.m[row][column] = sum;
		}
	return world;
}

Vector3 Node::ToWorld(Vector3 local) const {
	const auto& m = World().m;
	return {m[0][0] * local.x + m[0][1] * local.y + m[0][2] * local.z + m[0][3],
	        m[1][0] * local.x + m[1][1] * local.y + m[1][2] * local.z + m[1][3],
	        m[2][0] * local.x + m[2][1] * local.y + m[2][2] * local.z + m[2][3]};
}

Vector3 Node::ToWorldDirection(Vector3 local) const {
	// The difference cancels the place but keeps the scale, so the length may change.
	return ToWorld(local) - ToWorld({});
}

// Undoes place, rotation and scale from the topmost node downwards: 16 below a parent at 10 with
// scale 2 gives 3.
Vector3 Node::ToLocal(Vector3 point) const {
	const Vector3 above = (parent ? parent->ToLocal(point) : point) - position;
	if (angles == Vector3() && scale == Vector3(1, 1, 1))
		return above;
	const auto scaled = [](float length, float factor) { return factor == 0 ? 0 : length / factor; };
	if (angles == Vector3()) // as nearly always
		return {scaled(above.x, scale.x), scaled(above.y, scale.y), scaled(above.z, scale.z)};
	const Turned turned = TurnedBy(angles);
	// The inverse of a rotation is its transpose, so columns are used here where World uses rows.
	const auto along = [&](int axis, float factor) {
		return scaled(turned.m[0][axis] * above.x + turned.m[1][axis] * above.y + turned.m[2][axis] * above.z, factor);
	};
	return {along(0, scale.x), along(1, scale.y), along(2, scale.z)};
}

Vector3 Node::WorldPosition() const {
	const auto& m = World().m;
	return {m[0][3], m[1][3], m[2][3]};
}

void Node::SetWorldPosition(Vector3 place) {
	SetPosition(parent ? parent->ToLocal(place) : place);
}

// Multiplied axis by axis; rotations in between are not considered.
Vector3 Node::WorldScale() const {
	const Vector3 above = parent ? parent->WorldScale() : Vector3(1, 1, 1);
	return {above.x * scale.x, above.y * scale.y, above.z * scale.z};
}

float Node::WorldTurn() const {
	return (parent ? parent->WorldTurn() : 0) + angles.z;
}

// -- destruction

void Destroy(Node* node) {
	if (!node || node->dying)
		return;
	// The node stays in the tree until the queue is worked off, and those below it are not marked
	// yet. The parent is told so that it can arrange the others without it.
	node->dying = true;
	Game::Current().dyingNodes.emplace_back(node);
	if (node->parent)
		node->parent->NotifyChildren();
}

void Destroy(Component* component) {
	if (!component || component->dying)
		return;
	component->dying = true;
	Game::Current().dyingComponents.emplace_back(component);
}

void DestroyChildren(Node* node) {
	for (const auto& child : node->Children())
		Destroy(child.get());
}
