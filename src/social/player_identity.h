#pragma once

#include "data/outcome.h"
#include "data/save_part.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

// How others see the player: nickname, portrait and flag.
class PlayerIdentity : public UserPart {
public:
	using UserPart::UserPart;

	static constexpr int32_t portraitCount = 52;
	static constexpr int64_t renamePrice = 500; // jewels

	// Whether the player could be called that. Blanks and line breaks go; a name that had blanks is read once more.
	static Outcome CheckNickname(std::string& name);

	// These ask the server whether the name is free, and take it only then. Once they have begun, `answer` tells how it
	// went.
	using Answer = std::function<void(const Outcome&)>;
	Outcome Introduce(std::string& name, int32_t portrait, Answer answer);
	Outcome Rename(std::string& name, Answer answer);

	// An empty flag leaves the one that is there.
	void SetLooks(int32_t portrait, std::string_view flag);

private:
	Outcome AskFor(const std::string& name, std::function<Outcome()> take, Answer answer);
	void TakeName(const std::string& name);

	int questions = 0; // only the answer to the last one counts
};
