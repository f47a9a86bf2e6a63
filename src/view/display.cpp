#include "view/display.h"

#include "engine/device.h"
#include "engine/game.h"
#include "engine/input.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <cmath>
#include <csignal>
#include <stdexcept>

#include <dlfcn.h>

namespace {

volatile std::sig_atomic_t isToldToEnd = 0;

// Ctrl+C, the end of a desktop's session and a closed terminal end the game as a closed window does. Some of them come
// twice, so the second one cuts off no save.
void ListenToSignals() {
	for (const int signal : {SIGINT, SIGTERM, SIGHUP})
		if (std::signal(signal, [](int) { isToldToEnd = 1; }) == SIG_IGN)
			std::signal(signal, SIG_IGN); // as `nohup` wants it
}

// A desktop that closes can be gone before the game has ended. Its library then ends the program as soon as this
// returns, so the last save happens here, without a picture.
int EndWithoutDesktop(void*) {
	Game& game = Game::Current();
	game.Quit();
	while (!game.Ended()) {
		game.Frame();
		SDL_Delay(10);
	}
	return 0;
}

// SDL has loaded the library, if it is in use.
void ListenToDesktop() {
	if (void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD))
		if (void* set = dlsym(library, "XSetIOErrorHandler"))
			reinterpret_cast<void* (*)(int (*)(void*))>(set)(&EndWithoutDesktop);
}

} // namespace

std::string Display::Missing() {
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
		return SDL_GetError();
	// Without a display SDL takes drivers that show nothing.
	const std::string driver = SDL_GetCurrentVideoDriver();
	return driver == "offscreen" || driver == "dummy" || driver == "evdev" ? "there is no display" : "";
}

Display::Display() {
	ListenToSignals();
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
		throw std::runtime_error(SDL_GetError());
	ListenToDesktop();
	SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
	SDL_Rect room{0, 0, 720, 1280};
	SDL_GetDisplayUsableBounds(0, &room);
	// As tall as the desktop allows, with room for the window's own title.
	const int height = std::min(1280, room.h - 40);
	window = SDL_CreateWindow("Tamberlo", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, height * 9 / 16, height,
	                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
	if (!window)
		throw std::runtime_error(SDL_GetError());
	SDL_SetWindowMinimumSize(window, 270, 480);
	SDL_DisableScreenSaver();
	canvas = std::make_unique<Canvas>(window);
	view = std::make_unique<SceneView>(*canvas);
	// New pictures may take a third of a frame; the rest comes with the next ones.
	view->Pictures().SetPatience(6);
	Fit();
}

Display::~Display() {
	view.reset();
	canvas.reset();
	SDL_DestroyWindow(window);
}

void Display::Fit() {
	int pixelsWide = 0, pixelsHigh = 0, width = 1;
	SDL_GetWindowSize(window, &width, nullptr);
	SDL_GetWindowSizeInPixels(window, &pixelsWide, &pixelsHigh);
	canvas->Resize(pixelsWide, pixelsHigh);
	density = float(pixelsWide) / float(std::max(1, width));
	Screen& screen = Game::Current().screen;
	left = screen.FitInto(pixelsWide, pixelsHigh);
	// Pictures grow with the screen. So many screens hold the pages that a player goes to and fro between, and the
	// letters; the largest screens keep fewer pages.
	constexpr size_t screensKept = 32, most = size_t(160) << 20;
	view->Pictures().SetLimit(
	    std::min(screensKept * size_t(screen.width) * size_t(screen.height) * sizeof(Pixel), most));
}

Vector2 Display::ToScreen(int x, int y) const {
	return {float(x) * density - float(left), float(Game::Current().screen.height) - float(y) * density};
}

static const char* NameOf(SDL_Keycode key) {
	switch (key) {
	case SDLK_BACKSPACE:
		return "Backspace";
	case SDLK_DELETE:
		return "Delete";
	case SDLK_RETURN:
	case SDLK_KP_ENTER:
		return "Return";
	case SDLK_LEFT:
		return "Left";
	case SDLK_RIGHT:
		return "Right";
	case SDLK_HOME:
		return "Home";
	case SDLK_END:
		return "End";
	default:
		return nullptr;
	}
}

static void Paste() {
	if (char* text = SDL_GetClipboardText()) {
		Game::Current().input.Type(text);
		SDL_free(text);
	}
}

void Display::ReadEvents() {
	Game& game = Game::Current();
	Input& input = game.input;
	if (isToldToEnd)
		game.Quit();
	SDL_Event event;
	while (SDL_PollEvent(&event)) {
		switch (event.type) {
		case SDL_QUIT:
			// Closing again does not wait for the last save.
			if (game.Quitting())
				throw std::runtime_error("closed before the last save was answered");
			game.Quit();
			break;
		case SDL_WINDOWEVENT:
			if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
				Fit();
			else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
				visible = false;
			else if (event.window.event == SDL_WINDOWEVENT_RESTORED)
				visible = true;
			else if (event.window.event == SDL_WINDOWEVENT_EXPOSED)
				canvas->ForgetLast();
			break;
		case SDL_RENDER_TARGETS_RESET:
			canvas->ForgetLast();
			break;
		case SDL_MOUSEBUTTONDOWN:
			if (event.button.button == SDL_BUTTON_LEFT)
				input.Press(ToScreen(event.button.x, event.button.y));
			break;
		case SDL_MOUSEBUTTONUP:
			if (event.button.button == SDL_BUTTON_LEFT)
				input.Release(ToScreen(event.button.x, event.button.y));
			break;
		case SDL_MOUSEMOTION:
			input.Move(ToScreen(event.motion.x, event.motion.y));
			break;
		case SDL_MOUSEWHEEL:
			input.Scroll(event.wheel.preciseY);
			break;
		case SDL_TEXTINPUT:
			input.Type(event.text.text);
			break;
		case SDL_TEXTEDITING:
			input.Compose(event.edit.text);
			break;
		case SDL_KEYDOWN:
			if (event.key.keysym.sym == SDLK_ESCAPE)
				input.PressBack();
			else if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL)
				Paste();
			else if (const char* name = NameOf(event.key.keysym.sym))
				input.PressKey(name);
			break;
		default:
			break;
		}
	}
	if (const bool wanted = input.Field() != nullptr; wanted != typing) {
		typing = wanted;
		typing ? SDL_StartTextInput() : SDL_StopTextInput();
	}
}

// Frames begin at an even distance. A display that shows them at the same pace keeps the beat itself.
void Display::WaitForNextFrame() {
	constexpr double nearlyNow = 0.0015;
	const double now = double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
	nextFrame += 1.0 / double(std::max(1, Game::Current().framesPerSecond));
	if (const double rest = nextFrame - now; rest > nearlyNow)
		SDL_Delay(uint32_t(std::min(rest, 1.0) * 1000));
	else
		nextFrame = now;
}

void Display::Run() {
	Game& game = Game::Current();
	while (!game.Ended()) {
		ReadEvents();
		game.Frame();
		speakers.Update();
		if (const std::string link = Device::TakeLink(); !link.empty())
			SDL_OpenURL(link.c_str());
		if (const std::string copied = Device::TakeCopied(); !copied.empty())
			SDL_SetClipboardText(copied.c_str());
		if (visible) {
			view->Draw(left);
			canvas->Present();
		}
		WaitForNextFrame();
	}
}

Snapshot::Snapshot() : Snapshot(Game::Current().screen.width, Game::Current().screen.height) {}

Snapshot::Snapshot(int width, int height)
    : canvas(width, height), view(canvas), left((width - Game::Current().screen.width) / 2) {}

Snapshot::~Snapshot() = default;

void Snapshot::Draw() {
	view.Draw(left);
	canvas.Present();
}

Image Snapshot::Take() {
	Draw();
	return canvas.Read();
}
