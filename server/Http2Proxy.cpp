/*
 * Runs nghttpx as a child process that takes TLS connections on one port and passes them to
 * another on the same host. The constructor chooses the port, starts the child and returns once a
 * connection succeeds; the destructor ends the child.
 */
#include "server/Http2Proxy.h"

#include <arpa/inet.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <chrono>
#include <stdexcept>
#include <thread>
#include <vector>

namespace server {

namespace {

// Port 0 lets the system choose, and getsockname tells what it chose. The socket is closed again
// because nghttpx has to bind the port itself.
int FreePort() {
  sockaddr_in address = {.sin_family = AF_INET};
  socklen_t size = sizeof address;
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  const bool is_found = bind(socket, reinterpret_cast<sockaddr*>(&address), size) == 0 &&
                        getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size) == 0;
  close(socket);
  if (!is_found) throw std::runtime_error("no free port");
  return ntohs(address.sin_port);
}

bool IsListening(const std::string& host, int port) {
  using boost::asio::ip::tcp;
  boost::asio::io_context context;
  tcp::socket socket(context);
  boost::system::error_code fault;
  boost::asio::connect(socket, tcp::resolver(context).resolve(host, std::to_string(port)), fault);
  return !fault;
}

}  // namespace

Http2Proxy::Http2Proxy(const std::string& host, int port, int server_port, const Certificates& certificates)
    : _port(port == 0 ? FreePort() : port) {
  // The empty configuration keeps the settings of the machine out. With a single process, the id
  // that is kept here is that of the process that serves, so the signal of the destructor reaches
  // it.
  std::vector<std::string> arguments = {"nghttpx",
                                        "--conf=/dev/null",
                                        "--single-process",
                                        "--workers=1",
                                        "--log-level=ERROR",
                                        "--no-ocsp",
                                        "--frontend=" + host + "," + std::to_string(_port),
                                        "--backend=" + host + "," + std::to_string(server_port),
                                        certificates.key_file,
                                        certificates.server_file};
  std::vector<char*> argument_list;
  // These point into the strings of `arguments`, which must stay unchanged until the child is
  // started.
  for (std::string& argument : arguments) argument_list.push_back(argument.data());
  argument_list.push_back(nullptr);

  // The program may have blocked signals; the proxy is ended by one.
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  sigset_t none;
  sigemptyset(&none);
  posix_spawnattr_setsigmask(&attributes, &none);
  // Without this flag the signal mask above has no effect.
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);
  const int fault = posix_spawnp(&_process, "nghttpx", nullptr, &attributes, argument_list.data(), environ);
  posix_spawnattr_destroy(&attributes);
  if (fault != 0) throw std::runtime_error("can't run nghttpx (package nghttp2-proxy)");

  // Until it listens; it ends when it can't.
  while (waitpid(_process, nullptr, WNOHANG) == 0) {
    if (IsListening(host, _port)) return;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  // waitpid has collected the ended child by now. That matters because no destructor runs after a
  // constructor that throws.
  throw std::runtime_error("nghttpx doesn't listen on port " + std::to_string(_port));
}

Http2Proxy::~Http2Proxy() {
  kill(_process, SIGTERM);
  // Waiting collects the child, so that no zombie stays.
  waitpid(_process, nullptr, 0);
}

}  // namespace server
