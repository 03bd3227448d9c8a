// ErrorWatch: collects the errors that the game logs and the problems that the local server reports.
#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

class ErrorWatch {
 public:
  /// One at a time.
  ErrorWatch();
  ~ErrorWatch();
  ErrorWatch(const ErrorWatch&) = delete;
  ErrorWatch& operator=(const ErrorWatch&) = delete;

  /// Errors that hold this text are none from now on.
  void Expect(std::string text);
  /// The same for errors that may or may not come.
  void Allow(std::string text);
  /// The expected texts that no error has held.
  std::vector<std::string> Unmet() const;

  /// Adds the server's problems: an operation that it doesn't know, or one that has failed.
  void AskServer();
  /// The errors since the last call.
  std::vector<std::string> Take();

 private:
  struct Expectation {
    std::string text;
    bool isMet = false;
  };

  void Add(std::string_view error);

  mutable std::mutex _lock;  // errors come from any thread
  std::vector<std::string> _errors;
  std::vector<Expectation> _expected;
};
