#include "server/program/http_server.h"

#include "foundation/packed_text.h"
#include "server/control.h"
#include "server/game_server.h"
#include "server/pages.h"

#include <httplib.h>

namespace {

constexpr int connections = 16;
constexpr size_t largestBody = 8 << 20;
constexpr auto timeToSend = std::chrono::seconds(30);
// The game asks for something every few seconds. Looking out for it on an open connection takes processor time.
constexpr int secondsToKeepIdleConnection = 1;
constexpr size_t largestPlainReply = 1024;

// Whether this thread's reply is still to be written.
thread_local bool isAnswering = false;

// The library keeps the socket of a request to itself.
int SocketOf(const httplib::Request& request) {
	for (int socket = 3; socket < 1024; socket++) {
		sockaddr_in peer{};
		socklen_t size = sizeof peer;
		if (getpeername(socket, reinterpret_cast<sockaddr*>(&peer), &size) == 0 &&
		    ntohs(peer.sin_port) == request.remote_port)
			return socket;
	}
	return -1;
}

// False when the body did not arrive whole and in time. One that is too large is read to its end, so that the client
// gets its answer, but only kept up to the first byte too many.
bool ReadBody(const httplib::ContentReader& read, std::string& body) {
	const auto end = std::chrono::steady_clock::now() + timeToSend;
	return read([&](const char* bytes, size_t count) {
		body.append(bytes, std::min(count, largestBody + 1 - body.size()));
		return std::chrono::steady_clock::now() < end;
	});
}

// A web page can let a name of its own lead to this machine. Its requests then still carry that name.
bool IsFromThisMachine(const httplib::Request& request) {
	const std::string host = request.get_header_value("Host");
	const std::string name = host.substr(0, host.find(':'));
	return name == "127.0.0.1" || name == "localhost";
}

} // namespace

struct HttpServer::Sockets : httplib::Server {};

HttpServer::HttpServer(GameServer& server, Control* control, int port)
    : server(server), control(control), sockets(std::make_unique<Sockets>()), port(port) {
	Sockets& http = *sockets;
	http.new_task_queue = [] { return new httplib::ThreadPool(connections); };
	http.set_keep_alive_max_count(1'000'000);
	http.set_keep_alive_timeout(secondsToKeepIdleConnection);
	http.set_read_timeout(timeToSend);
	http.set_tcp_nodelay(true);
	// A server that starts again takes its old port, but never shares one with another.
	http.set_socket_options([](socket_t socket) {
		const int on = 1;
		setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
	});
	http.Get(".*", [this](const httplib::Request& request, httplib::Response& response) { Get(request, response); });
	http.Post(".*", [this](const httplib::Request& request, httplib::Response& response,
	                       const httplib::ContentReader& read) { Post(request, response, read); });
	http.set_logger([this](const httplib::Request&, const httplib::Response&) {
		if (std::exchange(isAnswering, false))
			answering.unlock();
	});
	const bool bound =
	    port == 0 ? (this->port = http.bind_to_any_port("127.0.0.1")) > 0 : http.bind_to_port("127.0.0.1", port);
	if (!bound)
		throw std::runtime_error("Port " + std::to_string(port) + " is taken");
	server.state.baseAddress = "http://127.0.0.1:" + std::to_string(this->port);
}

HttpServer::~HttpServer() = default;

void HttpServer::Listen() {
	sockets->listen_after_bind();
}

void HttpServer::BeginAnswer() {
	answering.lock();
	isAnswering = true;
}

void HttpServer::Get(const httplib::Request& request, httplib::Response& response) {
	std::string page;
	if (control && request.path == "/control" && IsFromThisMachine(request)) {
		BeginAnswer();
		page = control->Page();
	} else {
		page = InfoPage(request.path, request.get_param_value("lang"));
	}
	response.status = page.empty() ? Refusal::notFound : 200;
	response.set_content(page, "text/html; charset=utf-8");
}

void HttpServer::Post(const httplib::Request& request, httplib::Response& response,
                      const httplib::ContentReader& read) {
	std::string body;
	if (!ReadBody(read, body)) {
		// What may still come must not be taken for the next request.
		shutdown(SocketOf(request), SHUT_RDWR);
		return;
	}
	if (body.size() > largestBody) {
		response.status = Refusal::unreadable;
		return;
	}
	if (!IsFromThisMachine(request)) {
		response.status = Refusal::forbidden;
		return;
	}
	constexpr std::string_view controlPath = "/control/";
	ServerReply reply;
	if (control && request.path.starts_with(controlPath)) {
		if (request.get_header_value("X-Control") != "1") {
			response.status = Refusal::forbidden;
			return;
		}
		BeginAnswer();
		reply = control->Do(std::string_view(request.path).substr(controlPath.size()), body);
	} else if (request.get_header_value("Content-Type") != "application/octet-stream") {
		response.status = 415;
		return;
	} else {
		BeginAnswer();
		reply = server.Answer(request.path, body);
	}
	if (reply.lost)
		shutdown(SocketOf(request), SHUT_RDWR);
	response.status = reply.status;
	response.set_content(reply.text.size() > largestPlainReply ? Util::Gzip(reply.text) : reply.text,
	                     "application/octet-stream");
}
