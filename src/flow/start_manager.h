#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "flow/main_server_list.h"
#include "flow/server_account_list.h"
#include "foundation/singleton.h"

struct GameFlow;

// The title, and the way from it into the game: sign-in, server, account, a touch, and the loading of the player.
class StartManager : public SingletonMono_Destroyable<StartManager> {
public:
	static void Join(GameFlow& flow);
	void Made() override;
	void FixedStep() override;
	void Step() override;

	// The title's music.
	void ShowStartEffect();
	// Opens the title once there is a network.
	void Init();
	// Begins the way, also anew after a sign-out.
	void ShowSignInType();
	// The player is known by now, as a guest or by an account; another one than before, if it comes again.
	void SetFinishedSignIn();
	void SetMainServer(int32_t server);
	void TouchToStart();

	bool isFinishedLoding = false; // the player is loaded
	// The last tenth belongs to the game's own start.
	void SetProgress(float share);

	void StopAni() { stopAni = true; }
	// Leaves the title for the game.
	void Hide();

	// The popup's button: repeats what the title waits for, else asks whether the server is there.
	void RetryToConnect();
	// From a list to the chosen account. Tells whether there was a way back.
	bool GoBack();

	void OnClick_GoogleSignin();
	void OnClick_AppleSignin();
	void OnClick_Guest();
	void OnClick_TouchToStart();
	void OnClick_ChangeAccount();
	void OnClick_BackToSelectMainServer();
	void OnClick_ShowTestServerInfo1();
	void OnClick_HideTestServerInfo();

private:
	Task<> Open();
	Task<> SignIn();
	Task<> ConnectToServer();
	Task<> Load();

	void AskForAddress(int32_t server);
	void CompletedLogin();
	void ShowSelectMainServerList();
	void ShowAccount();
	// One part of the title shows at a time.
	void ShowOnly(Node* container);
	// While something is under way, dots come and go behind the text.
	void ShowStatus(std::string text, bool withDots = true);
	std::string GetLoadingMessage() const;

	Ref<Node> main;
	Ref<Node> content;
	std::vector<Ref<Sprite>> figure;
	Ref<Widget> title;
	Ref<Node> signinContainer;
	Ref<Node> googleSignContainer;
	Ref<Node> appleSignContainer;
	Ref<MainServerList> mainServerList;
	Ref<ServerAccountList> serverAccountList;
	Ref<Node> selectAccountContainer;
	Ref<Node> accountContainer;
	Ref<Sprite> accountPortrait;
	Ref<Label> accountNickName;
	Ref<Label> accountServerName;
	Ref<Label> accountInfoLabel;
	Ref<Label> touchToStart;
	Ref<Node> testServerInfoContainer;
	Ref<Node> loadingContainer;
	Ref<ProgressBar> loadingProgress;
	Ref<Label> loadingProgressPercentage;
	Ref<Label> loadingStatusLabel;
	Ref<Label> version;
	Ref<Node> testServerNoticeContainer;
	Ref<Label> testServerNoticeLabel;
	Ref<ScrollView> scrollView;
	BIND(StartManager, main, content, figure, title, signinContainer, googleSignContainer, appleSignContainer,
	     mainServerList, serverAccountList, selectAccountContainer, accountContainer, accountPortrait, accountNickName,
	     accountServerName, accountInfoLabel, touchToStart, testServerInfoContainer, loadingContainer, loadingProgress,
	     loadingProgressPercentage, loadingStatusLabel, version, testServerNoticeContainer, testServerNoticeLabel,
	     scrollView)
	HANDLERS(StartManager, OnClick_GoogleSignin, OnClick_AppleSignin, OnClick_Guest, OnClick_TouchToStart,
	         OnClick_ChangeAccount, OnClick_BackToSelectMainServer, OnClick_ShowTestServerInfo1,
	         OnClick_HideTestServerInfo)

	StartRequest request;
	Task<> sequence; // where the player is on the way
	bool finishedSignIn = false;
	bool loading = false;
	bool stopAni = false;
	std::vector<int32_t> connectedMainServerList;
	std::string status;
	bool dotted = false;
	float statusTime = 0;
	float pictureTime = 0;
};
