/*
 * Packs texts with zlib and turns the bytes into Base64 and back. ToZip runs a text through
 * ToZipByte, which puts the length before the gzip stream, and then through ToBase64; ToUnZip goes
 * the same way backwards and checks each step. Gzip reuses one stream for each thread, while
 * Gunzip sets up a new one for each call.
 */
#include "foundation/packed_text.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <stdexcept>

namespace {

// 15 is zlib's largest window, 32 KB; the 16 added to it asks for a gzip header and trailer
// instead of zlib's own.
constexpr int gzipWindow = 15 + 16;
constexpr size_t prefixSize = 4;

constexpr std::string_view base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// -1 marks the signs outside the alphabet, '=' among them, so FromBase64 refuses padding anywhere
// but at the end.
constexpr auto base64Values = [] {
	std::array<int8_t, 256> values;
	values.fill(-1);
	for (size_t i = 0; i < base64Letters.size(); i++)
		values[uint8_t(base64Letters[i])] = int8_t(i);
	return values;
}();

std::string ToBase64(std::string_view bytes) {
	std::string text;
	text.reserve((bytes.size() + 2) / 3 * 4);
	for (; !bytes.empty(); bytes.remove_prefix(std::min<size_t>(bytes.size(), 3))) {
		// Bytes behind the end read as 0, and '=' replaces the letters that would hold none of the
		// text: the single byte 77 gives 19 and 16, so "TQ==".
		const auto byte = [bytes](size_t at) { return at < bytes.size() ? uint8_t(bytes[at]) : 0u; };
		const uint32_t three = byte(0) << 16 | byte(1) << 8 | byte(2);
		text += base64Letters[three >> 18];
		text += base64Letters[three >> 12 & 63];
		text += bytes.size() > 1 ? base64Letters[three >> 6 & 63] : '=';
		text += bytes.size() > 2 ? base64Letters[three & 63] : '=';
	}
	return text;
}

std::string FromBase64(std::string_view text) {
	const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
	if (text.size() % 4 != 0)
		throw std::runtime_error("Base64 of a wrong length");
	std::string bytes;
	bytes.reserve(text.size() / 4 * 3);
	uint32_t bits = 0;
	for (size_t at = 0; at < text.size() - padding; at++) {
		const int value = base64Values[uint8_t(text[at])];
		if (value < 0)
			throw std::runtime_error("No Base64");
		// Old bits fall off at the top, so nothing is reset between groups. The first letter of
		// four completes no byte; after the others 4, 2 and 0 bits are left over, which the shift
		// drops: 19 and 16 make 1232, and 1232 >> 4 is 77 again.
		bits = bits << 6 | uint32_t(value);
		if (at % 4 != 0)
			bytes += char(bits >> (6 - at % 4 * 2));
	}
	return bytes;
}

} // namespace

namespace {

// Its quarter of a megabyte is kept: fresh memory for each request costs more than the packing.
struct Deflation {
	Deflation() {
		// The fast level: the game packs while it draws, and level 6 saves a tenth of the size for three times the
		// time.
		if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
			throw std::runtime_error("gzip cannot start");
	}
	~Deflation() { deflateEnd(&stream); }

	z_stream stream{};
};

} // namespace

namespace Util {

std::string Gzip(std::string_view text) {
	thread_local Deflation deflation;
	z_stream& stream = deflation.stream;
	// The last call left the stream finished or failed; the reset makes it ready and keeps its
	// memory.
	if (deflateReset(&stream) != Z_OK)
		throw std::runtime_error("gzip cannot start");
	// With room for the worst case, a single call with Z_FINISH reaches the end of the stream.
	std::string packed(deflateBound(&stream, text.size()), '\0');
	stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
	stream.avail_in = uInt(text.size());
	stream.next_out = reinterpret_cast<Bytef*>(packed.data());
	stream.avail_out = uInt(packed.size());
	const int result = deflate(&stream, Z_FINISH);
	packed.resize(packed.size() - stream.avail_out);
	if (result != Z_STREAM_END)
		throw std::runtime_error("gzip failed");
	return packed;
}

std::string Gunzip(std::string_view packed, size_t limit) {
	z_stream stream{};
	if (inflateInit2(&stream, gzipWindow) != Z_OK)
		throw std::runtime_error("gzip cannot start");
	stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
	stream.avail_in = uInt(packed.size());
	std::string text;
	int result = Z_OK;
	// Z_OK only means progress. When the input runs out before the stream's end, a further round
	// gets nowhere and gives Z_BUF_ERROR, which ends the loop.
	while (result == Z_OK && text.size() <= limit) {
		const size_t done = text.size();
		// Most texts pack to a tenth. Room for one byte more than the limit lets a text of just that length reach the
		// end of its stream.
		text.resize(std::min(limit + 1, std::max<size_t>({done * 2, packed.size() * 12, 4096})));
		stream.next_out = reinterpret_cast<Bytef*>(text.data() + done);
		stream.avail_out = uInt(text.size() - done);
		result = inflate(&stream, Z_NO_FLUSH);
		text.resize(text.size() - stream.avail_out);
	}
	inflateEnd(&stream);
	if (text.size() > limit)
		throw std::runtime_error("The gzip stream holds more than the limit");
	if (result != Z_STREAM_END)
		throw std::runtime_error(result == Z_BUF_ERROR ? "The gzip stream ends early" : "The gzip stream is damaged");
	return text;
}

} // namespace Util

namespace ExtensionMethods {

std::string ToZipByte(std::string_view text) {
	if (text.size() > INT32_MAX)
		throw std::runtime_error("The text is too long to be packed");
	std::string bytes;
	// Lowest byte first: a length of 300 begins 2C 01 00 00.
	for (size_t i = 0; i < prefixSize; i++)
		bytes += char(text.size() >> (8 * i));
	return bytes + Util::Gzip(text);
}

std::string ToZip(std::string_view text) {
	return ToBase64(ToZipByte(text));
}

std::string ToUnZip(std::string_view packed) {
	const std::string bytes = FromBase64(packed);
	if (bytes.size() < prefixSize)
		throw std::runtime_error("The packed text has no length");
	uint32_t size = 0;
	// Without the uint8_t, a byte from 0x80 up would be negative where char is signed, and would
	// set all the higher bits.
	for (size_t i = 0; i < prefixSize; i++)
		size |= uint32_t(uint8_t(bytes[i])) << (8 * i);
	if (size > Util::maxUnpackedSize)
		throw std::runtime_error("The packed text has a wrong length");
	std::string text = Util::Gunzip(std::string_view(bytes).substr(prefixSize));
	if (text.size() < size)
		throw std::runtime_error("The packed text is shorter than its length");
	text.resize(size);
	return text;
}

} // namespace ExtensionMethods
