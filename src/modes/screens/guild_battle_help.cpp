/*
 * Pages through help texts in a window: Show builds them and opens the first, and SetText moves
 * the index and sets the arrows.
 */
#include "data/common_definition.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/window_entry.h"

#include <string>
#include <vector>

// What a member should know about the battles of guilds, page by page.
class GuildBattleHelp : public Window {
public:
	void Show() {
		const std::string gold = Format(Locale::Text("{0} 골드"), CommonDefinition::GUILD_BATTLE_REWARD_GOLD);
		content = {Format(Locale::Text("전투 시 마다 길드 전투 참여 보상으로 {0}가 우편으로 지급 됩니다."), gold)};
		SetText(0);
	}
	void OnClick_Prev() { SetText(curIndex - 1); }
	void OnClick_Next() { SetText(curIndex + 1); }

private:
	// The page must lie within content. As it is unsigned, going back from 0 would wrap, which is
	// why prev is disabled there. With a single page both arrows are off.
	void SetText(size_t page) {
		curIndex = page;
		prev->SetInteractable(page > 0);
		next->SetInteractable(page + 1 < content.size());
		message->SetText(content.at(page));
	}

	Ref<Label> message;
	Ref<Button> prev;
	Ref<Button> next;
	BIND(GuildBattleHelp, message, prev, next)
	HANDLERS(GuildBattleHelp, OnClick_Prev, OnClick_Next)

	std::vector<std::string> content;
	size_t curIndex = 0;
};

static const auto entry = WindowOf<GuildBattleHelp>(eMessageBoxType::GuildBattleHelp);
