/*
 * Checks the packing of texts. ToZipByte puts the length in four bytes, lowest first, before a
 * gzip stream, and ToZip gives the same as Base64 text, which ToUnZip turns back. Damaged input
 * has to end in a runtime_error, and Gunzip also takes a limit for the unpacked size.
 */
#include "foundation/packed_text.h"

#include <gtest/gtest.h>

using namespace ExtensionMethods;

TEST(PackedText, ComesBack) {
	EXPECT_EQ(ToZipByte("abc").substr(0, 7), std::string("\3\0\0\0\x1F\x8B\x08", 7));
	std::string korean;
	for (int i = 0; i < 300; i++)
		korean += "일";
	// The length counts bytes, not letters: 300 * 3 = 900 = 0x384, stored as 84 03 00 00.
	EXPECT_EQ(ToZipByte(korean).substr(0, 4), std::string("\x84\3\0\0", 4));
	std::string noise;
	// The top byte of each step shows little pattern, which makes a text that hardly shrinks.
	for (uint32_t i = 0, value = 1; i < 100000; i++, value = value * 1664525 + 1013904223)
		noise += char(value >> 24);
	for (const std::string& text :
	     {std::string(), std::string("a"), std::string("ab"), korean, noise, std::string(1 << 20, '\0')})
		EXPECT_EQ(ToUnZip(ToZip(text)), text);
	// Written by another program.
	EXPECT_EQ(ToUnZip("AwAAAB+LCAAAAAAAAgNLTEoGAMJBJDUDAAAA"), "abc");
}

TEST(PackedText, RefusesDamage) {
	const std::string packed = ToZip("The quick brown fox jumps over the lazy dog.");
	for (size_t length = 0; length < packed.size(); length++)
		EXPECT_THROW(ToUnZip(packed.substr(0, length)), std::runtime_error) << length;
	int unnoticed = 0;
	for (size_t at = 0; at < packed.size(); at++) {
		std::string damaged = packed;
		// An A becomes B and all else becomes A, so the letter really changes in each round.
		damaged[at] = damaged[at] == 'A' ? 'B' : 'A';
		try {
			unnoticed += ToUnZip(damaged) != "The quick brown fox jumps over the lazy dog.";
		} catch (const std::runtime_error&) {
		}
	}
	// A smaller length is believed: what follows it is not part of the text.
	EXPECT_LE(unnoticed, 2);
	// AAAA holds only three bytes, too few for the length. The last two announce 0xFFFFFFFF and
	// 0x05000000 bytes.
	for (const char* text : {"AAA", "AAA=", "????", "AAAA", "A===", "AA=A", "/////x+LCAAA", "AAAABR+LCAAA"})
		EXPECT_THROW(ToUnZip(text), std::runtime_error) << text;
}

TEST(PackedText, StopsAtTheLimit) {
	const std::string bomb = Util::Gzip(std::string(1 << 20, 'x'));
	// The limit itself is still allowed; one byte less throws.
	EXPECT_EQ(Util::Gunzip(bomb, 1 << 20).size(), 1u << 20);
	EXPECT_THROW(Util::Gunzip(bomb, (1 << 20) - 1), std::runtime_error);
	EXPECT_EQ(Util::Gunzip(Util::Gzip("")), "");
	EXPECT_THROW(Util::Gunzip(""), std::runtime_error);
}
