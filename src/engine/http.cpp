#include "engine/http.h"

#include "engine/game.h"

#include <cerrno>
#include <curl/curl.h>
#include <stdexcept>

namespace {

constexpr long timeLimit = 30'000;
constexpr size_t sizeLimit = 64 << 20;

// One request on its way, with everything that the library reads while it is.
struct Transfer {
	~Transfer() {
		curl_easy_cleanup(handle);
		curl_slist_free_all(header);
	}

	CURL* handle = curl_easy_init();
	curl_slist* header = nullptr;
	HttpRequest request;
	std::shared_ptr<HttpReply> reply = std::make_shared<HttpReply>();
	bool tooLong = false;
};

size_t TakeBytes(const char* bytes, size_t size, size_t count, void* user) {
	Transfer& transfer = *static_cast<Transfer*>(user);
	std::string& body = transfer.reply->body;
	transfer.tooLong = size * count > sizeLimit - body.size();
	if (transfer.tooLong)
		return 0;
	body.append(bytes, size * count);
	return size * count;
}

// This machine is reached directly, whatever the environment says about proxies.
std::string DirectHosts() {
	std::string hosts = "localhost,127.0.0.1,::1";
	for (const char* name : {"no_proxy", "NO_PROXY"})
		if (const char* value = std::getenv(name); value && *value)
			hosts += std::string(",") + value;
	return hosts;
}

class Client : public Object {
public:
	Client() {
		static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
		multi = ready == CURLE_OK ? curl_multi_init() : nullptr;
		if (!multi)
			throw std::runtime_error("the HTTP client cannot start");
		Run();
	}
	~Client() override {
		for (const auto& transfer : transfers)
			curl_multi_remove_handle(multi, transfer->handle);
		transfers.clear();
		curl_multi_cleanup(multi);
	}

	std::shared_ptr<const HttpReply> Post(HttpRequest request);

	std::function<HttpReply(const HttpRequest&)> standIn;
	int64_t framesToReply = 0;
	bool reachable = true;
	int64_t sent = 0;

private:
	void Start(Transfer& transfer);
	Task<> Run();
	void Move();
	void Finish(Transfer& transfer, CURLcode result);
	void StandIn();

	CURLM* multi = nullptr;
	std::vector<std::unique_ptr<Transfer>> transfers;
	int64_t due = 0; // the frame of their replies, where the clock moves by hand
	std::vector<std::pair<HttpRequest, std::shared_ptr<HttpReply>>> questions; // for the stand-in
};

std::shared_ptr<const HttpReply> Client::Post(HttpRequest request) {
	sent++;
	if (standIn)
		return questions.emplace_back(std::move(request), std::make_shared<HttpReply>()).second;
	// A run that goes the same way each time sends one after the other.
	if (Game::Current().clock.MovesByHand())
		curl_multi_setopt(multi, CURLMOPT_MAX_TOTAL_CONNECTIONS, 1L);
	if (transfers.empty())
		due = FrameNumber() + framesToReply;
	auto transfer = std::make_unique<Transfer>();
	transfer->request = std::move(request);
	Start(*transfer);
	transfers.push_back(std::move(transfer));
	// The bytes leave now, so that the reply of a near server is there in the next frame.
	int running = 0;
	curl_multi_perform(multi, &running);
	return transfers.back()->reply;
}

void Client::Start(Transfer& transfer) {
	const auto set = [&](CURLoption option, auto value) {
		if (curl_easy_setopt(transfer.handle, option, value) != CURLE_OK)
			throw std::runtime_error("the HTTP client refuses a setting");
	};
	for (const std::string& line : transfer.request.header) {
		if (line.find_first_of("\r\n") != line.npos)
			throw std::invalid_argument("a header holds a line break");
		transfer.header = curl_slist_append(transfer.header, line.c_str());
	}
	// Without this the library asks first whether a long body is welcome, and waits a second for the answer.
	transfer.header = curl_slist_append(transfer.header, "Expect:");
	set(CURLOPT_HTTPHEADER, transfer.header);
	set(CURLOPT_URL, transfer.request.address.c_str());
	if (!transfer.request.isPage) {
		set(CURLOPT_POSTFIELDS, transfer.request.body.data());
		set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer.request.body.size()));
	}
	set(CURLOPT_WRITEFUNCTION, TakeBytes);
	set(CURLOPT_WRITEDATA, &transfer);
	set(CURLOPT_PRIVATE, &transfer);
	set(CURLOPT_TIMEOUT_MS, timeLimit);
	set(CURLOPT_NOSIGNAL, 1L);
	set(CURLOPT_NOPROXY, DirectHosts().c_str());
	set(CURLOPT_PROTOCOLS_STR, "http,https");
	// A redirect must not carry the player's data from a safe connection to an open one.
	set(CURLOPT_FOLLOWLOCATION, 1L);
	set(CURLOPT_MAXREDIRS, 8L);
	set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
	if (curl_multi_add_handle(multi, transfer.handle) != CURLM_OK)
		throw std::runtime_error("the HTTP client refuses a request");
}

// A task that is there from the start goes on before those that wait for the replies.
Task<> Client::Run() {
	for (;;) {
		co_await NextFrame();
		StandIn();
		if (!transfers.empty())
			Move();
	}
}

void Client::Move() {
	int running = 0;
	curl_multi_perform(multi, &running);
	// A run that does not follow the wall clock gets the replies in a certain frame, so that it goes the same way each
	// time.
	if (Game::Current().clock.MovesByHand()) {
		if (FrameNumber() < due)
			return;
		while (running > 0) {
			curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
			curl_multi_perform(multi, &running);
		}
	}
	int left = 0;
	while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
		if (message->msg != CURLMSG_DONE)
			continue;
		const CURLcode result = message->data.result;
		Transfer* transfer = nullptr;
		curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
		curl_multi_remove_handle(multi, transfer->handle);
		Finish(*transfer, result);
		std::erase_if(transfers, [&](const auto& one) { return one.get() == transfer; });
	}
}

void Client::Finish(Transfer& transfer, CURLcode result) {
	HttpReply& reply = *transfer.reply;
	long status = 0;
	curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
	if (result == CURLE_OK) {
		reply.status = int(status);
		reply.outcome = status >= 400 ? HttpOutcome::StatusError : HttpOutcome::Success;
		return;
	}
	reply.body.clear();
	if (transfer.tooLong) {
		reply.status = int(status);
		reply.error = "the reply is too long";
		reply.outcome = HttpOutcome::DataError;
		return;
	}
	long systemError = 0;
	curl_easy_getinfo(transfer.handle, CURLINFO_OS_ERRNO, &systemError);
	if (result == CURLE_OPERATION_TIMEDOUT || systemError == ETIMEDOUT)
		reply.error = "the request timed out";
	else if (result == CURLE_SEND_ERROR || result == CURLE_RECV_ERROR || result == CURLE_GOT_NOTHING ||
	         result == CURLE_PARTIAL_FILE)
		reply.error = "the network connection was lost";
	else
		reply.error = curl_easy_strerror(result);
	reply.outcome = HttpOutcome::ConnectionError;
}

void Client::StandIn() {
	for (const auto& [request, reply] : std::exchange(questions, {})) {
		if (standIn)
			*reply = standIn(request);
		if (!reply->Done())
			reply->outcome = HttpOutcome::ConnectionError;
	}
}

Client& Current() {
	return Game::Current().Slot<Client>();
}

} // namespace

std::shared_ptr<const HttpReply> Http::Post(HttpRequest request) {
	return Current().Post(std::move(request));
}

std::shared_ptr<const HttpReply> Http::Get(std::string address) {
	return Current().Post({std::move(address), {}, {}, true});
}

void Http::SetFramesToReply(int64_t frames) {
	Current().framesToReply = frames;
}

int64_t Http::SentRequests() {
	return Current().sent;
}

bool Http::IsNetworkReachable() {
	return Current().reachable;
}

void Http::SetNetworkReachable(bool reachable) {
	Current().reachable = reachable;
}

void Http::AnswerWith(std::function<HttpReply(const HttpRequest&)> answer) {
	Current().standIn = std::move(answer);
}
