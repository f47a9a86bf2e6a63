/*
 * Fills a grid with the marks from 1 to GuildMembership::marks and keeps one of them framed. A tap
 * moves the frame before chosen is sent, while Show frames its mark without telling anybody.
 */
#include "guild/screens/guild_marks.h"

#include "foundation/names.h"
#include "guild/guild_membership.h"

#include <numeric>

void GuildMarkItem::Init(int32_t newMark) {
	mark = newMark;
	icon->SetName(Util::GetGuildIcon(mark));
}

void GuildMarks::Show(int32_t mark) {
	std::vector<int32_t> marks(GuildMembership::marks);
	std::iota(marks.begin(), marks.end(), 1);
	items.Show(GetNode(), marks, [this](GuildMarkItem& item, int32_t shown) {
		// A row filled a second time would otherwise answer one tap twice.
		item.Forget();
		item.Init(shown);
		item.clicked.Connect(this, [this](int32_t tapped) {
			Select(tapped);
			chosen(tapped);
		});
	});
	Select(mark);
}

void GuildMarks::Select(int32_t mark) {
	selected = mark;
	for (size_t i = 0; i < items.size(); i++)
		items[i].SetSelect(selected);
}
