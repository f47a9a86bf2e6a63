#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// The numbers are those that callers of the transport see.
enum class HttpOutcome {
	InProgress = 0,
	Success = 1,
	ConnectionError = 2, // no reply: the status is 0
	StatusError = 3,     // the server answered with a status from 400 up
	DataError = 4,       // the reply cannot be taken
};

struct HttpRequest {
	std::string address;
	std::vector<std::string> header; // "Content-Type: application/octet-stream"
	std::string body{};
	bool isPage = false; // read without sending anything
};

struct HttpReply {
	HttpOutcome outcome = HttpOutcome::InProgress;
	int status = 0;
	std::string body{};
	// Says "timed out" or "network connection was lost" exactly when that is so; only then it is worth to try again.
	std::string error{};

	bool Done() const { return outcome != HttpOutcome::InProgress; }
};

// Requests to servers. They go on by themselves between the frames, and no cookies are kept:
//
//     const auto reply = Http::Post({address, {"Content-Type: application/octet-stream"}, bytes});
//     co_await Until([&] { return reply->Done(); });
namespace Http {

// The reply has 30 s and 64 MB. It fills in a later frame; whoever does not need it drops it.
std::shared_ptr<const HttpReply> Post(HttpRequest request);
// The same for a page.
std::shared_ptr<const HttpReply> Get(std::string address);

// Where the clock moves by hand, the game stands still until a reply has come. After this it goes on for so many frames
// before it waits, while the server works.
void SetFramesToReply(int64_t frames);

// How many went out in this run.
int64_t SentRequests();

bool IsNetworkReachable();
void SetNetworkReachable(bool reachable);

// Answers in place of the network, for tests. An empty function brings the network back.
void AnswerWith(std::function<HttpReply(const HttpRequest&)> answer);

} // namespace Http
