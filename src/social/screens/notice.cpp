/*
 * Shows two kinds of notice: a window with a page of news fetched from a server, and a banner
 * about forbidden programs that stays until it is confirmed. Notice keeps the address it was
 * given, so that a retry and the browser button use the same one, and its loading task switches
 * between waiting, text and failure. NewNotice keeps its state in the preferences: one entry marks
 * that this version has been met, another that the warning was read.
 */
#include "engine/device.h"
#include "engine/http.h"
#include "engine/panel.h"
#include "engine/preferences.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/plain_text.h"
#include "foundation/preference_keys.h"
#include "foundation/singleton.h"
#include "foundation/version.h"
#include "ui/busy_indicator.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"

// The game's news, from a page of the server. The button leads to the page itself.
class Notice : public Window {
public:
	void Show(std::string newAddress) {
		address = std::move(newAddress);
		// The task is kept in the window, and a retry puts a new one in its place.
		loading = Load();
	}
	void OnClick_Again() { loading = Load(); }
	void OnClick_Browser() { Device::OpenLink(address); }

	static void ShowSample() {
		Open::Notice(nullptr, "");
		Notice& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<Notice>();
		// Opening the window has already begun a load. It is stopped so that its outcome cannot
		// replace the sample page.
		window.loading.Stop();
		window.ShowPage(
		    "<title>News</title><h1>Tamberlo 3.1</h1><p>The goblins have found gold.</p><ul><li>Golden goblins appear "
		    "in the caves every "
		    "evening.</li><li>Guilds fight for the crown of the season.</li><li>Four new artifacts wait on the map."
		    "</li></ul><p>Have fun!</p>");
	}

private:
	Task<> Load() {
		waiting->SetActive(true);
		failed->SetActive(false);
		text->SetText({});
		// The reply is held here until the page is shown, because ShowPage gets only a view of its
		// body.
		const std::shared_ptr<const HttpReply> reply = Http::Get(address);
		co_await Until([&reply] { return reply->Done(); });
		if (reply->outcome == HttpOutcome::Success)
			ShowPage(reply->body);
		else
			ShowFailure();
	}

	void ShowPage(std::string_view page) {
		// Both are hidden here too, since the sample calls this without a finished load.
		waiting->SetActive(false);
		failed->SetActive(false);
		text->SetText(Util::PageToPlainText(page));
		scrollView->ToStart();
	}

	void ShowFailure() {
		waiting->SetActive(false);
		failed->SetActive(true);
	}

	Ref<ScrollView> scrollView;
	Ref<Label> text;
	Ref<Node> waiting;
	Ref<Node> failed;
	BIND(Notice, scrollView, text, waiting, failed)
	HANDLERS(Notice, OnClick_Again, OnClick_Browser)

	std::string address;
	Task<> loading;
};

static const auto notice =
    WindowOf<Notice>(Open::Notice).Manners({.hidesNews = true, .undisturbed = true}).Sample(&Notice::ShowSample);

// A banner that programs must not play the game. It comes back with each version, until the player has read it.
class NewNotice : public SingletonMono_Destroyable<NewNotice>, public iMessageBox {
public:
	void Made() override {
		// The container is handed over before SetShow, which asks the manager to place the banners
		// anew.
		MessageManager::Instance().Add(eBanner::System, *container);
		SetShow(false);
	}

	void Show() {
		const std::string version = Util::GetServerKey("V2" + Global::CLIENT_VERSION.ToVersion());
		// The first call in a new version marks it as met and clears the read mark, so a player
		// who confirmed the last version sees the banner again. Later calls leave the mark alone.
		if (Preferences::GetInt(version) == 0) {
			Preferences::SetInt(version, 1);
			Preferences::SetInt(Key(), 0);
		}
		SetShow(Preferences::GetInt(Key()) == 0);
	}
	void OnClick_Info() {
		Open::SimpleOK(
		    this,
		    Format(
		        "{0}\r\n{1}\r\n\r\n{2}",
		        Locale::Text("매크로 프로그램 등 비인가 외부 프로그램을 이용하는 것은 기본적으로 금지되어 있습니다."),
		        Locale::Text("만약 위와같은 행위가 시스템에 의해 적발될 경우 최소 3일간의 계정 정지 혹은 계정이 영구 "
		                     "정지될 수 있음을 알려드립니다."),
		        Locale::Text("공정한 게임 플레이 환경을 위해 유저분들의 이해와 협조 부탁드립니다.")));
	}
	// Any answer hides the banner, but only Confirm is remembered. After another answer the next
	// Show brings it back.
	void OnResult(eMessageBoxType, eMessageBoxResult result, Node*) override {
		if (result == eMessageBoxResult::Confirm)
			Preferences::SetInt(Key(), 1);
		SetShow(false);
	}
	void SetShow(bool show) {
		container->SetActive(show);
		MessageManager::Instance().UpdatePos();
	}

private:
	static std::string Key() { return Util::GetServerKey("MacroNotice"); }

	Ref<Node> container;
	BIND(NewNotice, container)
	HANDLERS(NewNotice, OnClick_Info)
};

static const bool pictured = Motifs::Add(
    "NewNotice", [](int) { NewNotice::Instance().Show(); }, 0, [] { NewNotice::Instance().SetShow(false); });
