/*
 * Builds the small HTML page for a known path: title and text come from a table, are looked up in
 * the reader's language and fill one template.
 */
#include "server/pages.h"

#include "foundation/format.h"
#include "foundation/locale.h"

namespace {

struct InfoText {
	std::string_view path, title, text;
};

constexpr InfoText infoTexts[] = {
    {"/PatchEx/", "공지사항", "새로운 소식이 없습니다. 나만의 서버에서 플레이하고 있습니다."},
    {"/RewardInfo/", "보상", "보상은 우편함으로 지급됩니다."},
};

constexpr char page[] = "<!doctype html><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\">"
                        "<title>{0}</title><body style=\"font:18px sans-serif;margin:2em\"><h1>{0}</h1><p>{1}</p>";

} // namespace

std::string InfoPage(std::string_view path, std::string_view language) {
	// A language that `EnumValue` does not know is read as English.
	const eSupportLanguage reader = EnumValue<eSupportLanguage>(language).value_or(eSupportLanguage::English);
	for (const InfoText& info : infoTexts)
		if (info.path == path)
			return Format(page, Locale::TextIn(reader, info.title), Locale::TextIn(reader, info.text));
	// `HttpServer::Get` answers an empty page with status 404.
	return "";
}
