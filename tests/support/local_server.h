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
#include <vector>

#include "base/json.h"
#include "engine/web/web_client.h"

class LocalServer {
 public:
  /// Its world is new and in memory, unless the options name a file: {"--world", path}. Without `hasControl`
  /// it is as players have it.
  explicit LocalServer(const std::string& content = "content", const std::string& account = "young",
                       std::vector<std::string> options = {}, bool hasControl = true)
      : _options(std::move(options)) {
    _options.insert(_options.end(), {"--content", content, "--account", account});
    if (hasControl) {
      _options.push_back("--control");
    }
    Start();
  }
  ~LocalServer() { Stop(); }

  LocalServer(const LocalServer&) = delete;
  LocalServer& operator=(const LocalServer&) = delete;

  /// Once more at the same address, after a Stop.
  void Start() {
    const std::string port = _address.empty() ? "0" : _address.substr(_address.rfind(':') + 1);
    _address.clear();
    std::vector<const char*> command{"local_server", "--attached", "--port", port.c_str()};
    for (const std::string& option : _options) {
      command.push_back(option.c_str());
    }
    command.push_back(nullptr);
    int output[2];
    int input[2];  // the server ends when this end closes, even if the test crashes
    if (pipe2(output, O_CLOEXEC) != 0 || pipe2(input, O_CLOEXEC) != 0) {
      throw std::runtime_error("no pipe");
    }
    _process = fork();
    if (_process == 0) {
      dup2(output[1], STDOUT_FILENO);
      dup2(input[0], STDIN_FILENO);
      execv("bin/local_server", const_cast<char* const*>(command.data()));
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

  /// Kills it, in the middle of its answers.
  void Stop() {
    if (_process > 0) {
      kill(_process, SIGKILL);
      close(_input);
      waitpid(_process, nullptr, 0);
      _process = 0;
    }
  }

  /// Ends it in order: by a signal or, for 0, by closing its input.
  void End(int signal) {
    signal != 0 ? kill(_process, signal) : close(std::exchange(_input, -1));
    const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (waitpid(_process, nullptr, WNOHANG) == 0) {
      if (std::chrono::steady_clock::now() > latest) {
        throw std::runtime_error("the local server does not end");
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    _process = 0;
    close(_input);
  }

  /// Without a slash at the end.
  const std::string& Address() const { return _address; }

  /// Replaces the faults of the server; server/host/faults.h has their list.
  void Faults(const std::string& rules, int seed = 1) const {
    Ask("/control/faults?seed=" + std::to_string(seed), rules);
  }

  /// The state-changing operations that were carried out, in order.
  Json Journal() const { return Json::Parse(Ask("/control/journal", {})); }
  /// The batches of log records that have arrived: tag, num, records.
  Json Log() const { return Json::Parse(Ask("/control/log", {})); }

  /// One of the controls that server/host/control.cpp lists.
  Json Control(const std::string& name, const Json& order = Json::Object()) const {
    Json answer = Json::Parse(Ask("/control/" + name, order.Write()));
    if (answer.IsNull() || answer.Has("error")) {
      throw std::runtime_error("/control/" + name + ": " + answer["error"].AsText("no answer"));
    }
    return answer;
  }
  /// The rows whose key begins like this.
  Json Rows(std::string_view table, std::initializer_list<Json> key = {}) const {
    return Control("rows", Json::Object({{"table", table}, {"key", Json::Array(key)}}))["rows"];
  }
  /// Writes a row, given by its key and the columns that change; clients hear of it as of any change.
  void Put(std::string_view table, const Json& row) const {
    Control("put", Json::Object({{"table", table}, {"row", row}}));
  }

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
  std::vector<std::string> _options;
  pid_t _process = 0;
  int _input = -1;
  std::string _address;
};
