#include "net/heartbeat_records.h"
#include "net/shared_requests.h"
#include "server/call.h"
#include "server/handlers.h"
#include "server/json_text.h"

namespace {

constexpr int32_t secondsBetweenSaves = 10;
constexpr int32_t blockMessage = 2; // a number that no other message has; clients use 1 themselves
constexpr int keptEvents = 200;
constexpr size_t longestError = 16 << 10;
constexpr int64_t keptErrors = 5 << 20;

} // namespace

std::string Answers::CheckConnect(Call& call) {
	const Version client = call.Data<RequestCheckConnectClass>().clientVersion;
	const Announcement& announcement = call.server.announcement;
	CheckConnectClass reply;
	reply.systemPopup = announcement.message.popup;
	reply.systemPopupID = announcement.id;
	reply.systemMessageTitle = announcement.message.title;
	reply.systemMessageContent = announcement.message.content;
	reply.systemMessageButton = announcement.message.button;
	reply.startTime = announcement.message.startTime;
	reply.finishTime = announcement.message.finishTime;
	reply.releaseBlockDate = announcement.releaseBlockDate;
	if (call.account.blockEnd > call.Now()) {
		reply.systemPopup = eSystemPopupType::Block;
		reply.systemPopupID = blockMessage;
		reply.releaseBlockDate = call.account.blockEnd;
	}
	// With its own version as the latest, no client is asked to update.
	reply.serverMinVersion = announcement.minVersion.value_or(client);
	reply.serverVersion = announcement.latestVersion.value_or(client);
	reply.serverTime = call.Now();
	reply.researchConfirmed = true;
	reply.saveTimeDelay = secondsBetweenSaves;
	return Util::Serialize(reply);
}

std::string Answers::JustCheckConnect(Call&) {
	return "";
}

std::string Answers::SendEventInfo(Call& call) {
	if (!JsonText::Is('{', call.envelope.data))
		throw Refusal{Refusal::unreadable};
	// Others will read the event, so the sender's id does not stay in it.
	std::vector<std::string> members;
	for (const auto& [key, value] : JsonText::Members(call.envelope.data))
		if (key != "0")
			members.push_back('"' + std::string(key) + "\":" + std::string(value));
	call.database.Do("INSERT INTO event (account, text) VALUES (?, ?)", call.account.number,
	                 '{' + JsonText::Join(members) + '}');
	call.database.Do("DELETE FROM event WHERE id <= (SELECT MAX(id) FROM event) - ?", keptEvents);
	return "";
}

std::string Answers::SendContact(Call& call) {
	const auto contact = call.Data<RequestContactClass>();
	call.database.Do("INSERT INTO contact (account, date, email, text) VALUES (?, ?, ?, ?)", call.account.number,
	                 call.Now(), contact.email, contact.contact);
	return "";
}

std::string Answers::AdLog(Call& call) {
	call.database.Do("INSERT INTO advert (account, type, count) VALUES (?, ?, 1) "
	                 "ON CONFLICT DO UPDATE SET count = count + 1",
	                 call.account.number, call.Data<ADLogInfoClass>().adType);
	return "";
}

std::string Answers::RequestSendError(Call& call) {
	const auto error = call.Data<RequestSendErrorClass>();
	call.database.Do("INSERT INTO error (text, version, date) VALUES (?, ?, ?) "
	                 "ON CONFLICT DO UPDATE SET count = count + 1, date = excluded.date",
	                 std::string_view(error.errorMsg).substr(0, longestError), error.version, call.Now());
	call.database.Do("DELETE FROM error WHERE id IN (SELECT id FROM (SELECT id, "
	                 "SUM(LENGTH(text)) OVER (ORDER BY date DESC, id DESC) AS size FROM error) WHERE size > ?)",
	                 keptErrors);
	return "";
}
