#pragma once

#include "data/player_key.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "guild/guild_records.h"

#include <string>

// Somebody with face, flag and name.
class GuildPerson : public Component {
public:
	void Init(const GuildUserInfo& person);
	PlayerKey GetKey() const { return {info.userServer, info.userNo}; }
	const GuildUserInfo& GetInfo() const { return info; }

	void OnClick_UserInfo();
	void OnClick_Flag();

protected:
	std::string GetStage() const;
	std::string GetLastTime() const;

	GuildUserInfo info;

private:
	Ref<Sprite> icon;
	Ref<Label> nickname;
	Ref<Sprite> flag;
	BIND(GuildPerson, icon, nickname, flag)
	HANDLERS(GuildPerson, OnClick_UserInfo, OnClick_Flag)
};

// A row that tells something of somebody. The player's own is gold.
class GuildPersonItem : public GuildPerson {
public:
	// The value stands large at the end of the row.
	void Init(const GuildUserInfo& person, const std::string& text, const std::string& large = {});
	void InitWithStage(const GuildUserInfo& person);
	void SetRank(size_t place);
	// Bright or faint; other rows have no mark.
	void SetCheck(bool done);

private:
	Ref<Sprite> ground;
	Ref<Label> rank;
	Ref<Label> state;
	Ref<Label> value;
	Ref<Sprite> check;
	BIND(GuildPersonItem, ground, rank, state, value, check)
};
