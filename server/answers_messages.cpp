/*
 * Answers the heartbeat and stores what clients report. The heartbeat reply is built in layers:
 * first the announcement for everyone, then a block of this account over it, then versions and
 * time, and at last the news of other parts of the server. Later layers can replace earlier
 * values, so their order matters. Events, contacts, adverts and errors each go into a table of
 * their own and are answered with an empty text.
 */
#include "net/heartbeat_records.h"
#include "net/shared_requests.h"
#include "server/handlers.h"
#include "server/heartbeat.h"
#include "server/json_text.h"
#include "server/request.h"

using enum eServerAPIType;

namespace {

constexpr int32_t secondsBetweenSaves = 10;
constexpr int32_t blockMessage = 2; // a number that no other message has; clients use 1 themselves
// 16 << 10 is 16384 bytes for one text. The sum allowed below, 5 << 20 or 5242880, has room for at
// least 320 texts of that length.
constexpr size_t longestError = 16 << 10;
constexpr int64_t keptErrors = 5 << 20;

} // namespace

const Handler checkConnect(CheckConnect, Handler::TokenOptional, [](Request& request) {
	const auto sent = request.Data<RequestCheckConnectClass>();
	const Version client = sent.clientVersion;
	const Announcement& announcement = request.server.announcement;
	CheckConnectClass reply;
	reply.systemPopup = announcement.message.popup;
	reply.systemPopupID = announcement.id;
	reply.systemMessageTitle = announcement.message.title;
	reply.systemMessageContent = announcement.message.content;
	reply.systemMessageButton = announcement.message.button;
	reply.startTime = announcement.message.startTime;
	reply.finishTime = announcement.message.finishTime;
	reply.releaseBlockDate = announcement.releaseBlockDate;
	// Must follow the announcement, whose popup, id and release date it replaces. An account that
	// is not blocked has "" here, which sorts before every time.
	if (request.account.blockEnd > request.Now()) {
		reply.systemPopup = eSystemPopupType::Block;
		reply.systemPopupID = blockMessage;
		reply.releaseBlockDate = EndForPlayers(request.account.blockEnd);
	}
	// With its own version as the latest, no client is asked to update.
	reply.serverMinVersion = announcement.minVersion.value_or(client);
	reply.serverVersion = announcement.latestVersion.value_or(client);
	reply.serverTime = request.Now();
	reply.researchConfirmed = true;
	reply.saveTimeDelay = secondsBetweenSaves;
	// Heartbeats come often, so the row is written only when the language differs. Number 0 means
	// that the request has no account to update.
	if (int32_t(sent.lang) != request.account.language && request.account.number != 0)
		request.database.Do("UPDATE account SET language = ? WHERE number = ?", sent.lang, request.account.number);
	// These functions get the reply when all else is filled in, and only when there is an account
	// that the news can be for.
	if (request.account.number != 0)
		for (const TellWithHeartbeat tell : HeartbeatNews())
			tell(request, reply);
	return Util::Serialize(reply);
});

const Handler justCheckConnect(JustCheckConnect, Handler::TokenOptional, [](Request&) { return ""; });

const Handler sendEventInfo(SendEventInfo, Handler::Changes, [](Request& request) {
	// Members can only be read from an object, so everything else is refused first.
	if (!JsonText::Is('{', request.envelope.data))
		throw Refusal{Refusal::unreadable};
	// Others will read the event, so the sender's id does not stay in it.
	std::vector<std::string> members;
	// The object is put together again without its member "0": {"0":7,"1":5} is stored as {"1":5}.
	for (const auto& [key, value] : JsonText::Members(request.envelope.data))
		if (key != "0")
			members.push_back(JsonText::Pair(key, value));
	request.database.Do("INSERT INTO event (account, text) VALUES (?, ?)", request.account.number,
	                    JsonText::Object(members));
	return "";
});

const Handler sendContact(SendContact, Handler::Changes, [](Request& request) {
	const auto contact = request.Data<RequestContactClass>();
	request.database.Do("INSERT INTO contact (account, date, email, text) VALUES (?, ?, ?, ?)", request.account.number,
	                    request.Now(), contact.email, contact.contact);
	return "";
});

const Handler adLog(AdLog, Handler::Changes, [](Request& request) {
	// The first report of a type makes a row with count 1. A later one runs into that row and adds
	// 1 to it.
	request.database.Do("INSERT INTO advert (account, type, count) VALUES (?, ?, 1) "
	                    "ON CONFLICT DO UPDATE SET count = count + 1",
	                    request.account.number, request.Data<ADLogInfoClass>().adType);
	return "";
});

const Handler requestSendError(RequestSendError, Handler::TokenIgnored, [](Request& request) {
	const auto error = request.Data<RequestSendErrorClass>();
	// A repeated error raises the count of its row and renews the date, so it moves to the front
	// of those that are kept.
	request.database.Do("INSERT INTO error (text, version, date) VALUES (?, ?, ?) "
	                    "ON CONFLICT DO UPDATE SET count = count + 1, date = excluded.date",
	                    std::string_view(error.errorMsg).substr(0, longestError), error.version, request.Now());
	// Adds up the lengths from the newest row to the oldest and deletes the rows at which the sum
	// passes the limit. With a limit of 10, lengths of 4, 6 and 3 give the sums 4, 10 and 13, so
	// only the third goes. Ordering by id as well gives rows of the same date separate sums.
	request.database.Do("DELETE FROM error WHERE id IN (SELECT id FROM (SELECT id, "
	                    "SUM(LENGTH(text)) OVER (ORDER BY date DESC, id DESC) AS size FROM error) WHERE size > ?)",
	                    keptErrors);
	return "";
});
