/*
 * Leads out of the game to web addresses taken from ServerAddress. One window has fixed places
 * that hide when they have no address, another builds a list of films from those that have one,
 * and a banner opens the page on test rewards. Most addresses are read at the tap, but a film
 * keeps the one it had when its window opened. Both windows are registered by the statics between
 * the classes.
 */
#include "engine/device.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "net/server_address.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"

// The game's places outside. Those without an address do not show.

class YouTubeNew : public Window {
public:
	void Show() {
		// The order of places in the layout must match the numbers in GetAddress and in the three
		// button handlers.
		for (size_t i = 0; i < places.size(); i++)
			places[i]->SetActive(!GetAddress(i).empty());
	}
	void OnClick_Button1() { Device::OpenLink(GetAddress(0)); }
	void OnClick_Button2() { Device::OpenLink(GetAddress(1)); }
	void OnClick_Button3() { Device::OpenLink(GetAddress(2)); }

	static void ShowSample() {
		ServerAddress& address = ServerAddress::Current();
		// Fills in addresses so that no place is hidden. This changes the current ServerAddress
		// itself, and nothing here restores it.
		address.CAFE_URL = address.KAKAO_URL = address.DISCORD_URL = "https://localhost/";
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::YouTubeNew);
	}

private:
	// Every number above 1 yields the last address, so a fourth place would repeat the third. The
	// result refers into the current ServerAddress and is meant for use at once.
	static const std::string& GetAddress(size_t place) {
		const ServerAddress& address = ServerAddress::Current();
		return place == 0 ? address.CAFE_URL : place == 1 ? address.KAKAO_URL : address.DISCORD_URL;
	}

	std::vector<Ref<Node>> places; // forum, open chat, and the chat of all countries
	BIND(YouTubeNew, places)
	HANDLERS(YouTubeNew, OnClick_Button1, OnClick_Button2, OnClick_Button3)
};

// A film that shows how to play.
struct YouTubeItemInfo {
	// Photo and title are bare pointers and need texts that live on, such as literals; the address
	// is a copy of its own.
	const char* photo;
	const char* title;
	std::string url;
};

class YoutubeItem : public Component {
public:
	void Init(const YouTubeItemInfo& shown) {
		// Copied because the list in Youtube::Show is gone by the time of a tap.
		item = shown;
		photo->SetName(item.photo);
		title->SetText(item.title);
	}
	void OnClick_Item() { Device::OpenLink(item.url); }

private:
	Ref<Sprite> photo;
	Ref<Label> title;
	BIND(YoutubeItem, photo, title)
	HANDLERS(YoutubeItem, OnClick_Item)

	YouTubeItemInfo item;
};

class Youtube : public Window {
public:
	void Show() {
		// Needs at least two entries, as both are read by index before the empty ones are sorted
		// out.
		const auto& addresses = ServerAddress::Current().GUIDE_VIDEO_URLS;
		std::vector<YouTubeItemInfo> films = {
		    {"youtube1", "Bem vindo ao Tamberlo\r\nTutorial  #1", addresses[0]},
		    {"youtube2", "Guia de Fortalecimento #2", addresses[1]},
		};
		// If only the second address is set, the list holds just the second film, without a gap.
		std::erase_if(films, [](const YouTubeItemInfo& film) { return film.url.empty(); });
		items.Show(grid.Get(), films, [](YoutubeItem& cell, const YouTubeItemInfo& film) { cell.Init(film); });
		panel->ToStart();
	}

	static void ShowSample() {
		// Taken by reference, so that the loop writes to the list itself and not to copies.
		for (std::string& address : ServerAddress::Current().GUIDE_VIDEO_URLS)
			address = "https://localhost/";
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::Youtube);
	}

private:
	Ref<ScrollView> panel;
	Ref<Node> grid;
	BIND(Youtube, panel, grid)

	CellList<YoutubeItem> items{"YoutubeItem"};
};

static const auto links = WindowOf<YouTubeNew>(eMessageBoxType::YouTubeNew).Sample(&YouTubeNew::ShowSample);
static const auto films = WindowOf<Youtube>(eMessageBoxType::Youtube).Sample(&Youtube::ShowSample);

// A banner that leads to the rewards for testers.
class TestServerRewardInfo : public SingletonMono_Destroyable<TestServerRewardInfo> {
public:
	void Made() override {
		// Joins the system banners once; later calls only switch the container on and off.
		MessageManager::Instance().Add(eBanner::System, *container);
		SetShow(false);
	}
	void SetShow(bool show) {
		// The switch comes first, so that UpdatePos works with the new state.
		container->SetActive(show);
		MessageManager::Instance().UpdatePos();
	}
	void OnClick_Info() { Device::OpenLink(ServerAddress::Current().GetGameRewardInfoURL()); }

private:
	Ref<Node> container;
	BIND(TestServerRewardInfo, container)
	HANDLERS(TestServerRewardInfo, OnClick_Info)
};

// The first callback shows the banner and the second takes it away again.
static const bool pictured = Motifs::Add(
    "TestServerRewardInfo", [](int) { TestServerRewardInfo::Instance().SetShow(true); }, 0,
    [] { TestServerRewardInfo::Instance().SetShow(false); });
