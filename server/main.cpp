// Runs the local server until it gets SIGINT or SIGTERM.
#include <sys/stat.h>

#include <csignal>
#include <cstdio>
#include <exception>

#include "server/Server.h"

int main(int argc, char** argv) {
  umask(077);  // accounts and keys lie in what it writes
  // Before any thread starts, so that none of them takes the signals.
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  sigaddset(&signals, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  try {
    const server::Server server(server::ReadSettings({argv + 1, argv + argc}));
    std::printf("%s\n", server.Address().c_str());
    if (server.TlsPort()) std::printf("TLS port %d\n", server.TlsPort());
    if (server.Http2Port()) std::printf("HTTP/2 port %d\n", server.Http2Port());
    if (!server.AuthorityFile().empty()) std::printf("trust %s\n", server.AuthorityFile().c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&signals, &signal);
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\nSettings:\n%s", fault.what(), server::DescribeSettings().c_str());
    return 1;
  }
}
