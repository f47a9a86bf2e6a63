/*
 * Changes the nickname, portrait and flag by which others see the player. Introduce and Rename
 * check the name on the device, then AskFor asks the server whether it is taken, and only a free
 * name runs their `take` step. TakeName and SetLooks save the change and then raise
 * `identityChanged`. Only the newest question is answered.
 */
#include "social/player_identity.h"

#include "data/signals.h"
#include "data/typed_name.h"
#include "data/user_data.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "net/shared_requests.h"

#include <algorithm>

static const RegisterPart<PlayerIdentity> part;

namespace {

constexpr NameRules ofNicknames{29, 114, "닉네임이 너무 짧습니다.", "닉네임이 너무 깁니다."};

// The reply is "1" when somebody has the name.
struct RequestCheckNickName : RequestStringClass {
	static constexpr auto api = eServerAPIType::CheckNickName;
	using Reply = ReplyText;
};

Outcome Refuse(const char* notice) {
	return {eOutcome::NotOffered, Locale::Text(notice)};
}

} // namespace

Outcome PlayerIdentity::CheckNickname(std::string& name) {
	return CheckTypedName(name, ofNicknames);
}

Outcome PlayerIdentity::Introduce(std::string& name, int32_t portrait, Answer answer) {
	if (const Outcome checked = CheckNickname(name); !checked)
		return checked;
	// The check may have changed `name`, so the copy is made after it, and what is asked for and
	// kept is the corrected name.
	const auto take = [this, name, portrait]() -> Outcome {
		// Portraits count from 1: 0 becomes 1, and 60 becomes 52.
		owner.userSaveData.portraitIndex = std::clamp(portrait, 1, portraitCount);
		TakeName(name);
		return eOutcome::Done;
	};
	return AskFor(name, take, std::move(answer));
}

Outcome PlayerIdentity::Rename(std::string& name, Answer answer) {
	if (const Outcome checked = CheckNickname(name); !checked)
		return checked;
	// Asked early to spare the server a question that cannot succeed. The price is taken only with
	// the answer, and as the jewels may be spent by then, ConsumeAsset can still refuse.
	if (!owner.IsEnoughAsset(eAssetType::Jewel, renamePrice))
		return NotEnough(eAssetType::Jewel, renamePrice);
	const auto take = [this, name]() -> Outcome {
		if (!owner.ConsumeAsset(eAssetType::Jewel, renamePrice, "ChangeNickname"))
			return NotEnough(eAssetType::Jewel, renamePrice);
		TakeName(name);
		return eOutcome::Done;
	};
	return AskFor(name, take, std::move(answer));
}

Outcome PlayerIdentity::AskFor(const std::string& name, std::function<Outcome()> take, Answer answer) {
	RequestCheckNickName request;
	request.s = name;
	const bool asked =
	    Requests::Send(this, request, [this, take, answer, question = ++questions](const ReplyText* reply) {
		    // Each question keeps its own number. If a second is asked while the first is on its
		    // way, the first reply finds 2 instead of 1 and is dropped without calling `answer`.
		    if (question != questions)
			    return;
		    // No reply says nothing about the name, so it is refused and `take` does not run.
		    if (!reply)
			    answer(Refuse("에러가 발생했습니다."));
		    else
			    answer(reply->text == "1" ? Refuse("이미 사용 중인 닉네임 입니다.") : take());
	    });
	return asked ? eOutcome::Done : eOutcome::NoNetwork;
}

void PlayerIdentity::TakeName(const std::string& name) {
	owner.userSaveData.nickName = name;
	owner.userSaveData.settingNickname = true;
	// Only the local player's name belongs to the account on this device, not that of another
	// whose data is loaded.
	if (owner.IsMyData())
		Util::SaveAccountNickname(name);
	owner.Save(SaveNeed::High);
	owner.Tell(&PlayerSignals::identityChanged);
}

void PlayerIdentity::SetLooks(int32_t portrait, std::string_view flag) {
	owner.userSaveData.portraitIndex = std::clamp(portrait, 1, portraitCount);
	if (!flag.empty())
		owner.userSaveData.location = Util::GetFlag(flag);
	owner.Save();
	owner.Tell(&PlayerSignals::identityChanged);
}
