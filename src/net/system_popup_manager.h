#pragma once

#include "foundation/singleton.h"
#include "foundation/system_popup.h"
#include "net/heartbeat_records.h"

#include <string>
#include <vector>

struct WWWResult;
enum class eServerAPIType;

// Keeps in touch with the server by a heartbeat: versions, messages, the save period, and what waits to be claimed. It
// also decides which of all system messages shows, as the one popup or as a banner.
class SystemPopupManager : public SingletonMono_Destroyable<SystemPopupManager> {
public:
	void Made() override;
	void FixedStep() override;

	// Begins anew: the next reply decides whether this client may play.
	void Init();
	bool FinishedCheck() const { return finishCheck; }

	// A forced one does not wait for the reply to the last one.
	void CheckConnect(bool forceCheck);
	void RetryToConnect() { CheckConnect(false); }

	void Show(const SystemPopupInfo& info);
	void ShowPopup(const SystemPopupInfo& info);
	void Close();
	// Something has got through, so a message that the server is out of reach is old.
	void CloseConnectionError();

	// The player has seen the market up to this offer. Only later ones are news.
	static void SeeAuction(int64_t no);

	// Empty unless the account is blocked for a time.
	std::string GetReleaseBlockRemainTime() const;
	// The place of a player who waits to be let in. Servers do not tell it any more.
	static int32_t GetRemainMyConnectTurnCount() { return 0; }

private:
	void AllowCheck() { canSendCheckConnect = true; }
	void TakeReply(const WWWResult& reply);
	void ForgetModes();
	void TakeNews(const CheckConnectClass& reply);
	void ShowMessage(const CheckConnectClass& reply);
	void CheckVersion(const CheckConnectClass& reply);
	void Claim(eServerAPIType apiType);
	void TakeGoods(eServerAPIType apiType, const WWWResult& reply);

	eSystemPopupType popup = eSystemPopupType::None; // the one that is shown
	float sumTimeForCheckConnect = 0;
	bool canSendCheckConnect = true;
	bool finishCheck = false;
	std::string releaseBlockDate;

	std::vector<int32_t> receivedPopupIDList;
	eSystemPopupType receivedSystemPopupType = eSystemPopupType::None;

	int32_t pendingCalls = 0;
	bool needSaveData = false;
};
