#include "server/pages.h"

#include "foundation/format.h"

namespace {

struct InfoText {
	std::string_view path;
	std::string_view title, text;
	std::string_view koreanTitle, koreanText;
};

constexpr InfoText infoTexts[] = {
    {"/PatchEx/", "Notices", "There is nothing new. You play on a server of your own.",
     "공지사항",                                                      // as is
     "새로운 소식이 없습니다. 나만의 서버에서 플레이하고 있습니다."}, // as is
    {"/RewardInfo/", "Rewards", "Rewards arrive in your mailbox.",
     "보상",                           // as is
     "보상은 우편함으로 지급됩니다."}, // as is
};

constexpr char page[] = "<!doctype html><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\">"
                        "<title>{0}</title><body style=\"font:18px sans-serif;margin:2em\"><h1>{0}</h1><p>{1}</p>";

} // namespace

std::string InfoPage(std::string_view path, std::string_view language) {
	for (const InfoText& info : infoTexts)
		if (info.path == path)
			return language == "Korean" ? Format(page, info.koreanTitle, info.koreanText)
			                            : Format(page, info.title, info.text);
	return "";
}
