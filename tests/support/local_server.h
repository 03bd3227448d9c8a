// The local game server as a process of its own, for the length of a test.
#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <stdexcept>
#include <string>
#include <thread>

#include "base/json.h"
#include "engine/web/web_client.h"

class LocalServer {
 public:
  explicit LocalServer(std::string content = "content") : _content(std::move(content)) { Start(); }
  ~LocalServer() { Stop(); }

  LocalServer(const LocalServer&) = delete;
  LocalServer& operator=(const LocalServer&) = delete;

  /// Once more at the same address, after a Stop.
  void Start() {
    const std::string port = _address.empty() ? "0" : _address.substr(_address.rfind(':') + 1);
    _address.clear();
    int output[2];
    int input[2];  // the server ends when this end closes, even if the test crashes
    if (pipe2(output, O_CLOEXEC) != 0 || pipe2(input, O_CLOEXEC) != 0) {
      throw std::runtime_error("no pipe");
    }
    _process = fork();
    if (_process == 0) {
      dup2(output[1], STDOUT_FILENO);
      dup2(input[0], STDIN_FILENO);
      execl("bin/local_server", "local_server", "--port", port.c_str(), "--attached", "--content",
            _content.c_str(), nullptr);
      _exit(127);
    }
    close(output[1]);
    close(input[0]);
    _input = input[1];
    char byte = 0;
    while (read(output[0], &byte, 1) == 1 && byte != '\n') {
      _address += byte;
    }
    close(output[0]);
    if (_address.empty()) {
      throw std::runtime_error("the local server did not start");
    }
  }

  /// With all that it holds in memory, in the middle of its answers.
  void Stop() {
    if (_process > 0) {
      close(_input);
      kill(_process, SIGKILL);
      waitpid(_process, nullptr, 0);
      _process = 0;
    }
  }

  /// Without a slash at the end.
  const std::string& Address() const { return _address; }

  /// Replaces the faults of the server; server/faults.h has their list.
  void Faults(const std::string& rules, int seed = 1) const {
    Ask("/control/faults?seed=" + std::to_string(seed), rules);
  }

  /// The state-changing operations that were carried out, in order.
  Json Journal() const { return Json::Parse(Ask("/control/journal", {})); }
  /// The batches of log records that have arrived: tag, num, records.
  Json Log() const { return Json::Parse(Ask("/control/log", {})); }

  /// Posts to any address of the server and waits for the answer.
  std::string Ask(const std::string& path, const std::string& body) const {
    engine::WebRequest request;
    request.url = _address + path;
    request.isPost = true;
    request.body = body;
    const auto exchange = engine::WebClient::Instance().Send(request);
    while (!exchange->IsDone()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return exchange->Response().body;
  }

 private:
  std::string _content;
  pid_t _process = 0;
  int _input = -1;
  std::string _address;
};
