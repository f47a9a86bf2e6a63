/*
 * Turns a packed request into a reply, one database transaction for each that gets as far as
 * Handle. Answer picks the handler by path and mode and lets the ordered faults act around Handle.
 * Handle corrects the time, signs the caller in and calls Work, which answers repeated requests
 * from the stored replies. Refusals travel as exceptions: Handle rolls back and turns them into a
 * status, and Answer does so for an envelope that cannot be read.
 */
#include "server/game_server.h"

#include "engine/log.h"
#include "engine/utf8.h"
#include "foundation/packed_text.h"
#include "server/goods.h"
#include "server/handlers.h"
#include "server/main_servers.h"
#include "server/wrong_clock.h"

namespace {

constexpr std::string_view directoryPage = "/ExServer.aspx", gamePage = "/Server1.aspx";
constexpr size_t longestField = 256;
constexpr size_t shownRequests = 500;

// The text behind its length and gzip. Throws when it is none, or not of that length.
std::string Unpack(std::string_view body) {
	// The first four bytes hold the length, lowest byte first: 2C 01 00 00 is 0x12C, so 300.
	size_t size = 0;
	for (size_t i = 0; i < 4 && i < body.size(); i++)
		size |= size_t(uint8_t(body[i])) << (8 * i);
	// The announced length is checked before anything is unpacked, as it is handed to Gunzip.
	if (body.size() < 4 || size > Util::maxUnpackedSize)
		throw Refusal{Refusal::unreadable};
	std::string text = Util::Gunzip(body.substr(4), size);
	if (text.size() != size)
		throw Refusal{Refusal::unreadable};
	return text;
}

// Throws whatever is wrong with it.
Envelope ReadEnvelope(std::string_view body) {
	Envelope envelope = Util::Deserialize<Envelope>(Unpack(body)).value();
	// Counted in characters and not in bytes. The data itself is not among these fields.
	for (const std::string* field : {&envelope.mode, &envelope.userID, &envelope.userSID, &envelope.saveToken,
	                                 &envelope.userNo, &envelope.mode2, &envelope.mainServer})
		if (size_t(Utf8::Count(*field)) > longestField)
			throw Refusal{Refusal::unreadable};
	return envelope;
}

// The number in "/s22/Server1.aspx"; 0 for another path.
int32_t MainServerOf(std::string_view path) {
	for (const int32_t server : MainServers())
		if (path == "/s" + std::to_string(server) + std::string(gamePage))
			return server;
	return 0;
}

} // namespace

GameServer::GameServer(const std::filesystem::path& folder, const Clock& clock, std::function<uint32_t()> chance)
    : clock(clock), storage(folder, TimeText(clock.UtcSeconds()).substr(0, 10)) {
	state.chance = std::move(chance);
	// Without a stored row this gives 0, so a new folder starts on the machine's time.
	clockOffset = GetDatabase().ReadNumber("SELECT value FROM setting WHERE name = 'clockOffset'");
}

// Adds the difference that FollowClock found for the request handled last.
DateTime GameServer::Now() const {
	return ClockTime() + std::chrono::seconds(clockBehind);
}

DateTime GameServer::ClockTime() const {
	// The offset is added to a held time too, so SetClockOffset still moves a clock that stands
	// still.
	return DateTime(std::chrono::seconds(heldSeconds.value_or(clock.UtcSeconds()) + clockOffset));
}

void GameServer::HoldClock(bool hold) {
	// The machine's time is kept without the offset. Holding again takes the present second anew.
	heldSeconds = hold ? std::optional(clock.UtcSeconds()) : std::nullopt;
}

void GameServer::SetClockOffset(int64_t seconds) {
	// Stored first: if that throws, the old offset stays in force in memory as well.
	GetDatabase().Do("INSERT OR REPLACE INTO setting VALUES ('clockOffset', ?)", seconds);
	clockOffset = seconds;
}

ServerReply GameServer::Answer(std::string_view path, std::string_view body) {
	const int64_t start = clock.Ticks();
	RequestLine line{Util::ToTimeText(Now()), std::string(path)};
	// This status stands for a path that is neither the directory nor a main server's page.
	ServerReply reply{Refusal::notFound};
	const int32_t mainServer = MainServerOf(path);
	if (mainServer != 0 || path == directoryPage) {
		try {
			const Envelope envelope = ReadEnvelope(body);
			// The directory is asked by name, so its requests have no number and stay at 0.
			const int64_t number = mainServer ? ReadNumber(envelope.mode) : 0;
			const Handler* const handler = mainServer ? FindHandler(number) : FindDirectoryHandler(envelope.mode);
			// Requests that nobody answers yet have a name as well, and can fail as ordered.
			const auto api = handler ? handler->api : eServerAPIType(number);
			line.api =
			    handler || (number > 0 && !EnumName(api).empty()) ? EnumName(api) : std::string_view(envelope.mode);
			line.dataSize = envelope.data.size();
			// Handle commits on its own, so a fault that comes after the work loses the reply but
			// not what was stored. Handle also fills in the account for the request line.
			reply = faults.Apply(int32_t(api), [&] { return Handle(handler, mainServer, envelope, line.account); });
		} catch (const Refusal& refusal) {
			reply.status = refusal.status;
		} catch (const std::exception&) {
			reply.status = Refusal::unreadable;
		}
	}
	// The list shows 0 for a connection that ended without a reply.
	line.status = reply.lost ? 0 : reply.status;
	line.milliseconds = double(clock.Ticks() - start) * 1000 / Clock::ticksPerSecond;
	lastRequests.push_front(std::move(line));
	if (lastRequests.size() > shownRequests)
		lastRequests.pop_back();
	return reply;
}

ServerReply GameServer::Handle(const Handler* handler, int32_t mainServer, const Envelope& envelope, int32_t& caller) {
	Database& database = GetDatabase();
	// Holds for every exception that is neither a Refusal nor a JsonError, such as a
	// DatabaseError.
	int status = Refusal::fault;
	try {
		database.Begin();
		// Gets ClockTime and not Now, which still contains the previous request's difference. It
		// comes before the sign-in, because the check of the block below compares with Now.
		clockBehind = FollowClock({database, state, envelope, ClockTime(), mainServer, {}, 0});
		const Account account = mainServer != 0 ? SignedIn(handler, envelope) : Account();
		// Set before the refusals below, so that the request line names the account of a blocked
		// player too.
		caller = account.number;
		// The heartbeat tells a blocked player why nothing else is answered.
		if (account.blockEnd > Util::ToTimeText(Now()) && !(handler && handler->api == eServerAPIType::CheckConnect))
			throw Refusal{Refusal::blocked};
		// Comes after the sign-in, so an unknown request with a wrong token is told to sign in
		// again, not that nothing was found.
		if (!handler)
			throw Refusal{Refusal::notFound};
		Request request{database, state, envelope, Now(), mainServer, account, ReadNumber(envelope.mode2)};
		std::string text = Work(*handler, request);
		// The reply is returned only once this has succeeded. If it throws, the changes are rolled
		// back below.
		database.Commit();
		return {200, std::move(text)};
	} catch (const Refusal& refusal) {
		status = refusal.status;
	} catch (const JsonError&) {
		// Its text can hold what the player sent.
		status = Refusal::unreadable;
	} catch (const std::exception& error) {
		Log::Error("Request " + envelope.mode.substr(0, 40) + ": " + error.what());
	}
	// Every failure ends here, also a Refusal that a handler threw halfway through its changes.
	database.Rollback();
	return {status};
}

Account GameServer::SignedIn(const Handler* handler, const Envelope& envelope) {
	// A handler that ignores tokens gets an empty account even if a token was sent; an optional
	// token is still checked when there is one.
	if (handler &&
	    (handler->Has(Handler::TokenIgnored) || (handler->Has(Handler::TokenOptional) && envelope.saveToken.empty())))
		return {};
	Account account;
	if (!envelope.saveToken.empty())
		account = Accounts(GetDatabase()).WithToken(envelope.saveToken);
	// A deleted account passes here, because Work may still owe it the stored reply to a repeated
	// request. Work refuses it after that.
	if (!account.IsDeleted() && !account.BelongsTo({envelope.userID, envelope.userSID}))
		throw Refusal{Refusal::signInAgain};
	return account;
}

// A client that missed the reply sends the request again. What it changed must not happen twice.
std::string GameServer::Work(const Handler& handler, Request& request) {
	Database& database = request.database;
	const int32_t account = request.account.number, api = int32_t(handler.api);
	// Without an account or a positive number a repeated request cannot be told from a new one, so
	// nothing is looked up or stored for it.
	const bool isCounted = account != 0 && request.number > 0;
	if (isCounted && handler.Has(Handler::Changes))
		if (auto reply = database.ReadText("SELECT text FROM reply WHERE account = ? AND api = ? AND number = ?",
		                                   account, api, request.number))
			return *reply;
	// Stands behind the stored replies: when the request that deleted the account is repeated, it
	// still gets its first reply.
	if (request.account.IsDeleted())
		throw Refusal{Refusal::signInAgain};
	// Done before the handler runs, so that it already finds the goods waiting again.
	if (isCounted && request.account.lastChange > 0)
		Goods(database, account).TakeBackMissed(request.number, request.account.lastChange);
	std::string text = handler.answer(request);
	if (!isCounted || !handler.Has(Handler::Changes))
		return text;
	// MAX keeps the number from falling when an older request arrives late.
	database.Do("UPDATE account SET lastChange = MAX(lastChange, ?) WHERE number = ?", request.number, account);
	// Written in the same transaction as the handler's changes, so both stand or neither does. A
	// request that threw leaves no reply and is worked anew when repeated.
	database.Do("INSERT INTO reply (account, api, number, time, text) VALUES (?, ?, ?, ?, ?)", account, api,
	            request.number, clock.UtcSeconds(), text);
	return text;
}
