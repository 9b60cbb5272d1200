// The loopback server as a program of its own, for a client in another process.
#include <getopt.h>

#include <csignal>
#include <cstdio>

#include "peer/Server.h"
#include "peer/commands/Command.h"

namespace {

// Where the sample game's configuration looks for the directory.
constexpr uint16_t kSamplePort = 27100;
constexpr std::chrono::milliseconds kPumpInterval{2};
constexpr const char* kUsage =
    "usage: peer [--scenario FILE] [--port NUMBER] [--resources FOLDER] [--save FILE]\n"
    "  --scenario   commands to run at the start; build/pack/scenario.txt without it\n"
    "  --port       the directory's port on 127.0.0.1; 27100 without it, 0 for a free one\n"
    "  --resources  the files to serve as the resource update\n"
    "  --save       keeps accounts and players in that file between runs\n\n"
    "Commands, for the scenario and for chat lines that begin with \"!!\":\n";

// A volatile sig_atomic_t is a type that a signal handler may write while the loop in serve reads
// it.
volatile std::sig_atomic_t stopped = false;

struct Arguments {
  peer::Options options{
      .scenario = "build/pack/scenario.txt", .transport = peer::Transport::Tcp, .directoryPort = kSamplePort};
  std::filesystem::path resources;
  bool help = false;
};

// The string of short options is empty, so only the long forms work; the letters merely link the
// table to the switch. The empty last row ends the table for getopt_long. An unknown option or a
// missing value lands in `default`.
Arguments readArguments(int count, char** values) {
  const option known[] = {{"scenario", required_argument, nullptr, 's'},
                          {"port", required_argument, nullptr, 'p'},
                          {"resources", required_argument, nullptr, 'r'},
                          {"save", required_argument, nullptr, 'k'},
                          {"help", no_argument, nullptr, 'h'},
                          {}};
  Arguments arguments;
  for (int letter; (letter = getopt_long(count, values, "", known, nullptr)) != -1;) {
    switch (letter) {
      case 's':
        arguments.options.scenario = optarg;
        break;
      case 'p':
        arguments.options.directoryPort = peer::Words(optarg).number(0, UINT16_MAX);
        break;
      case 'r':
        arguments.resources = optarg;
        break;
      case 'k':
        arguments.options.saveFile = optarg;
        break;
      case 'h':
        arguments.help = true;
        break;
      default:
        throw std::runtime_error("see --help");
    }
  }
  // Words that belong to no option are refused as well, as in `peer run`.
  if (optind < count) throw std::runtime_error("see --help");
  return arguments;
}

// A signal only sets the flag. The loop then ends after its current pass and the server is
// destroyed in the ordinary way, instead of the process being cut off.
void serve(const Arguments& arguments) {
  peer::Server server(arguments.options);
  if (!arguments.resources.empty()) server.http().setResources(arguments.resources);
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { stopped = true; });
  // Only the names: arguments may hold credentials.
  server.onRequest = [](const peer::Request& request) {
    std::printf("%s.%s\n", request.method->service, request.method->name);
  };
  // The addresses come from the server and not from the arguments, because with port 0 the real
  // port is known only once the server exists.
  std::printf("directory %s\ngame %s\nhttp %s\n", server.directoryAddress().c_str(),
              server.gameAddress().c_str(), server.http().address().c_str());
  while (!stopped) {
    net::NetworkManager::Instance().Run();
    // Output to a pipe or a file is buffered in blocks, so without the flush a reader would see
    // the request names late.
    std::fflush(stdout);
    std::this_thread::sleep_for(kPumpInterval);
  }
}

}  // namespace

// All arguments are read before --help is obeyed, so a bad option beside it still ends in an error
// and status 1.
int main(int count, char** values) try {
  const Arguments arguments = readArguments(count, values);
  if (arguments.help) {
    std::printf("%s%s", kUsage, peer::commandHelp().c_str());
  } else {
    serve(arguments);
  }
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "peer: %s\n", error.what());
  return 1;
}
