/*
 * Finds the assets by climbing up from the program, and picks and creates the folder for stored
 * data.
 */
#include "engine/folders.h"

#include <cstdlib>
#include <stdexcept>

namespace fs = std::filesystem;

static fs::path data;

const fs::path& Folders::Assets() {
	static const fs::path folder = [] {
		// For /opt/game/bin/app it tries /opt/game/bin, /opt/game, /opt and then the root, and the
		// nearest match wins.
		for (fs::path place = fs::read_symlink("/proc/self/exe"); place.has_relative_path();) {
			place = place.parent_path();
			if (fs::is_directory(place / "assets" / "layouts"))
				return place / "assets";
		}
		throw std::runtime_error("the folder \"assets\" of the game is missing");
	}();
	return folder;
}

fs::path Folders::Data() {
	if (data.empty()) {
		const char* home = std::getenv("HOME");
		const char* shared = std::getenv("XDG_DATA_HOME");
		// An empty XDG_DATA_HOME counts as not set.
		const fs::path base = shared && *shared ? fs::path(shared) : fs::path(home ? home : ".") / ".local" / "share";
		data = base / "tamberlo";
	}
	if (!fs::exists(data)) {
		fs::create_directories(data);
		// Rights are only set on a folder that was just made. An existing one keeps its own.
		fs::permissions(data, fs::perms::owner_all);
	}
	return data;
}

void Folders::SetData(fs::path folder) {
	data = std::move(folder);
}
