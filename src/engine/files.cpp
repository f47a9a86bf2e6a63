/*
 * Reads and replaces whole files with plain system calls and lists the XML files of a folder.
 * Write fills a new file beside the old one and renames it over the old one, so a reader meets one
 * or the other but no mixture.
 */
#include "engine/files.h"

#include "engine/log.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

// An open file that closes itself.
struct OpenFile {
	// The mode only counts when the file is created: then its owner alone may read and write it.
	OpenFile(const char* path, int flags) : number(open(path, flags | O_CLOEXEC, 0600)) {}
	~OpenFile() {
		if (number >= 0)
			close(number);
	}
	OpenFile(const OpenFile&) = delete;

	int number;
};

// One `write` may take only a part of the bytes or be interrupted by a signal, so it goes on until
// nothing is left.
bool WriteAll(int file, std::string_view bytes) {
	while (!bytes.empty()) {
		const ssize_t written = write(file, bytes.data(), bytes.size());
		if (written < 0 && errno == EINTR)
			continue;
		if (written < 0)
			return false;
		bytes.remove_prefix(size_t(written));
	}
	return true;
}

} // namespace

std::optional<std::string> Files::Read(const std::filesystem::path& file) {
	const OpenFile source(file.c_str(), O_RDONLY);
	struct stat info {};
	// Folders, pipes and devices are refused, since their size says nothing about what can be
	// read.
	if (source.number < 0 || fstat(source.number, &info) != 0 || !S_ISREG(info.st_mode))
		return {};
	std::string bytes(size_t(info.st_size), '\0');
	size_t place = 0;
	while (place < bytes.size()) {
		const ssize_t count = read(source.number, bytes.data() + place, bytes.size() - place);
		if (count < 0 && errno == EINTR)
			continue;
		if (count < 0)
			return {};
		// The file became shorter after its size was taken. The string is then cut to what
		// arrived.
		if (count == 0)
			break;
		place += size_t(count);
	}
	bytes.resize(place);
	return bytes;
}

bool Files::Write(const std::filesystem::path& file, std::string_view bytes) {
	// It has to lie in the same folder, because `rename` cannot cross file systems.
	const std::filesystem::path fresh = file.string() + ".new";
	{
		const OpenFile target(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC);
		// Without `fsync` the new name could reach the disk before the bytes do, or get lost with the power.
		if (target.number >= 0 && WriteAll(target.number, bytes) && fsync(target.number) == 0 &&
		    rename(fresh.c_str(), file.c_str()) == 0) {
			const OpenFile folder(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY);
			// Brings the new name itself to the disk. The file is already replaced, so the result
			// changes nothing.
			fsync(folder.number);
			return true;
		}
	}
	Log::Error(file.string() + " cannot be written: " + std::strerror(errno));
	return false;
}

std::vector<std::filesystem::path> Files::OfFeatures(const std::filesystem::path& folder) {
	std::vector<std::filesystem::path> files;
	for (const auto& entry : std::filesystem::directory_iterator(folder))
		if (entry.path().extension() == ".xml")
			files.push_back(entry.path());
	std::sort(files.begin(), files.end(), [](const auto& left, const auto& right) {
		// False sorts before true, so "common" comes first, and the others follow by name. A
		// folder lists its files in no certain order.
		const auto rank = [](const auto& file) { return std::pair(file.stem() != "common", file.filename()); };
		return rank(left) < rank(right);
	});
	return files;
}
