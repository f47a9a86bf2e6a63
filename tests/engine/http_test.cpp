/*
 * Sends requests over the loopback address and checks what Http makes of the replies.
 * OneReplyServer takes one connection on its own thread, reads up to the words "the end", sends
 * its fixed bytes and closes, so bodies sent to it finish with these words. HttpTest::Post steps
 * the game until the reply is done, since replies are handed over in frames. The last tests move
 * the clock by hand or answer without a network.
 */
#include "engine/http.h"

#include "engine/game.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// A server on this machine that reads one request, sends the given bytes, and hangs up.
class OneReplyServer {
public:
	explicit OneReplyServer(std::string reply) : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
		sockaddr_in place{};
		place.sin_family = AF_INET;
		place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
		socklen_t size = sizeof(place);
		// The port was left at 0, so the system picks a free one, which getsockname reads back.
		// Listening starts before the thread, so a client may connect as soon as the constructor
		// is done.
		if (bind(socket, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(socket, 1) != 0)
			throw std::runtime_error("no port is free");
		getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size);
		address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/Page.aspx";
		thread = std::thread([this, reply = std::move(reply)] { Serve(reply); });
	}
	~OneReplyServer() {
		// Serve waits in accept, so a server needs a client that connects, or the test hangs here.
		thread.join();
		close(socket);
	}

	// What the client sent, once the reply is there.
	std::string request;
	std::string address;

private:
	void Serve(const std::string& reply) {
		const int client = accept(socket, nullptr, nullptr);
		char bytes[4096];
		while (!request.ends_with("the end")) {
			const ssize_t count = read(client, bytes, sizeof(bytes));
			if (count <= 0)
				break;
			request.append(bytes, size_t(count));
		}
		size_t sent = 0;
		while (sent < reply.size()) {
			// May take only a part of the reply, hence the loop. MSG_NOSIGNAL turns a client that
			// has left into an error instead of a signal that ends the process.
			const ssize_t count = send(client, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
			if (count <= 0)
				break;
			sent += size_t(count);
		}
		close(client);
	}

	int socket;
	std::thread thread;
};

class HttpTest : public testing::Test {
protected:
	std::shared_ptr<const HttpReply> Post(const std::string& address, const std::string& body = "the end") {
		auto reply = Http::Post({address, {"Content-Type: application/octet-stream"}, body});
		EXPECT_FALSE(reply->Done());
		// Gives up after 5000 rounds of at least 1 ms, so a reply that stays away fails the test
		// instead of hanging it.
		for (int i = 0; i < 5000 && !reply->Done(); i++) {
			game.Step(1.0f / 60);
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
		return reply;
	}

	Game game;
};

TEST_F(HttpTest, SendsRawBytesAndTakesThemBack) {
	// The length is given because the literal would end at its leading zero byte. The 100,000
	// bytes make the server read more than once.
	const std::string bytes = std::string("\0\x1f\x8b\r\n", 5) + std::string(100'000, 'x') + "the end";
	OneReplyServer server("HTTP/1.1 200 OK\r\nSet-Cookie: a=b\r\nContent-Length: 4\r\n\r\n\x1f\x8b" +
	                      std::string(2, '\0'));
	const auto reply = Post(server.address, bytes);
	EXPECT_EQ(reply->outcome, HttpOutcome::Success);
	EXPECT_EQ(reply->status, 200);
	EXPECT_EQ(reply->body, "\x1f\x8b" + std::string(2, '\0'));
	EXPECT_TRUE(server.request.starts_with("POST /Page.aspx HTTP/1.1\r\n"));
	EXPECT_NE(server.request.find("Content-Type: application/octet-stream\r\n"), std::string::npos);
	EXPECT_TRUE(server.request.ends_with("\r\n\r\n" + bytes));
}

TEST_F(HttpTest, TellsHowARequestFailed) {
	const std::string head = "HTTP/1.1 200 OK\r\nContent-Length: ";
	// The last case sends one byte more than 64 MiB, 67108865, and ends as a DataError that keeps
	// its status 200. A redirect is not followed and leaves status 0.
	struct Case {
		std::string sent;
		HttpOutcome outcome;
		int status;
		// Whether the error speaks of a lost connection: so for a reply that is empty or shorter
		// than its Content-Length.
		bool lost;
	} cases[] = {
	    {"HTTP/1.1 602 Again\r\nContent-Length: 0\r\n\r\n", HttpOutcome::StatusError, 602, false},
	    {"", HttpOutcome::ConnectionError, 0, true},
	    {head + "10\r\n\r\nhalf", HttpOutcome::ConnectionError, 0, true},
	    {"something else\r\n\r\n", HttpOutcome::ConnectionError, 0, false},
	    {"HTTP/1.1 307 There\r\nLocation: http://example.org/\r\nContent-Length: 0\r\n\r\n",
	     HttpOutcome::ConnectionError, 0, false},
	    {head + "67108865\r\n\r\n" + std::string((64 << 20) + 1, 'x'), HttpOutcome::DataError, 200, false},
	};
	for (const Case& one : cases) {
		OneReplyServer server(one.sent);
		const auto reply = Post(server.address);
		// Cut short, or a failure would print 64 MiB.
		const std::string name = one.sent.substr(0, 60);
		EXPECT_EQ(reply->outcome, one.outcome) << name;
		EXPECT_EQ(reply->status, one.status) << name;
		EXPECT_EQ(reply->error.find("network connection was lost") != std::string::npos, one.lost) << name;
		EXPECT_EQ(reply->error.find("timed out"), std::string::npos) << name;
	}
	EXPECT_EQ(Post("http://127.0.0.1:1/")->outcome, HttpOutcome::ConnectionError);
	EXPECT_EQ(Post("file:///etc/hostname")->outcome, HttpOutcome::ConnectionError);
}

TEST(Http, AnUnfinishedRequestEndsWithTheGame) {
	OneReplyServer server("");
	// Declared after the server and so destroyed before it, whether or not the reply has come.
	Game game;
	Http::Post({server.address, {}, "the end"});
	game.Step(1.0f / 60);
}

TEST_F(HttpTest, ARunByHandWaitsForItsReplies) {
	game.clock.MoveByHand(0);
	OneReplyServer server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
	const auto reply = Http::Post({server.address, {}, "the end"});
	game.Step(1.0f / 60);
	// One Step is enough: with the clock moved by hand it waits for the reply.
	EXPECT_EQ(reply->body, "ok");
}

TEST_F(HttpTest, ARunByHandGoesOnUntilAReplyIsDue) {
	game.clock.MoveByHand(0);
	Http::SetFramesToReply(12);
	OneReplyServer server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
	const auto reply = Http::Post({server.address, {}, "the end"});
	int frames = 0;
	for (; !reply->Done(); frames++) {
		game.Step(1.0f / 60);
		std::this_thread::sleep_for(std::chrono::milliseconds(1)); // the reply is there long before
	}
	// 12 frames pass and the 13th step delivers, however early the reply came.
	EXPECT_EQ(frames, 13);
}

TEST_F(HttpTest, ATestCanAnswer) {
	Http::AnswerWith([](const HttpRequest& request) {
		return HttpReply{HttpOutcome::Success, 200, "you sent " + request.body, ""};
	});
	EXPECT_EQ(Post("http://nowhere", "this")->body, "you sent this");
}
