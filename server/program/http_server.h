#pragma once

#include <memory>
#include <mutex>

class Control;
class GameServer;
namespace httplib {
struct Request;
struct Response;
class ContentReader;
} // namespace httplib

// Lets clients on this machine reach the game server. It answers one request after the other.
class HttpServer {
public:
	// Port 0 takes any that is free. The control page is reached when there is one.
	HttpServer(GameServer& server, Control* control, int port);
	~HttpServer();

	int Port() const { return port; }
	void Listen();

	// Waits for the reply at hand, and lets no other request begin.
	void Finish() { answering.lock(); }

private:
	struct Sockets;

	void BeginAnswer();
	void Get(const httplib::Request& request, httplib::Response& response);
	void Post(const httplib::Request& request, httplib::Response& response, const httplib::ContentReader& read);

	GameServer& server;
	Control* const control;
	std::unique_ptr<Sockets> sockets;
	int port = 0;
	std::mutex answering; // held until a reply is written
};
