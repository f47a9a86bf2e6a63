#include "engine/input.h"

#include "engine/controls.h"

#include <utility>

void Input::Press(Vector2 where) {
	events.push_back({Event::Press, where, {}});
}
void Input::Move(Vector2 where) {
	events.push_back({Event::Move, where, {}});
}
void Input::Release(Vector2 where) {
	events.push_back({Event::Release, where, {}});
}
void Input::Scroll(float lines) {
	events.push_back({Event::Scroll, {0, lines}, {}});
}
void Input::PressBack() {
	events.push_back({Event::Back, {}, {}});
}
void Input::Type(std::string text) {
	events.push_back({Event::Type, {}, std::move(text)});
}
void Input::Compose(std::string text) {
	events.push_back({Event::Compose, {}, std::move(text)});
}
void Input::PressKey(std::string keyName) {
	events.push_back({Event::Key, {}, std::move(keyName)});
}

void Input::Step() {
	events.clear();
}

void Input::SetField(TextField* newField) {
	field = newField;
}

Vector3 Input::WorldPoint(int) const {
	return {};
}
