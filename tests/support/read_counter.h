// Counts how often each file below some folders is opened to be read, as the system sees it.
#pragma once

#include <sys/inotify.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <string>
#include <vector>

class ReadCounter {
 public:
  /// Folders that are made later are not watched.
  explicit ReadCounter(const std::vector<std::string>& folders) {
    for (const std::string& folder : folders) {
      Watch(folder);
      for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_directory()) {
          Watch(entry.path().string());
        }
      }
    }
  }
  ~ReadCounter() { close(_events); }
  ReadCounter(const ReadCounter&) = delete;
  ReadCounter& operator=(const ReadCounter&) = delete;

  /// Path -> reads since the last call.
  std::map<std::string, int> Take() {
    std::map<std::string, int> reads;
    alignas(inotify_event) char buffer[1 << 14];
    for (ssize_t size; (size = read(_events, buffer, sizeof buffer)) > 0;) {
      for (const char* at = buffer; at < buffer + size;) {
        const auto* event = reinterpret_cast<const inotify_event*>(at);
        if (event->mask == IN_CLOSE_NOWRITE) {
          ++reads[_folders[event->wd] + "/" + event->name];
        }
        at += sizeof(inotify_event) + event->len;
      }
    }
    return reads;
  }

 private:
  void Watch(const std::string& folder) {
    // The openings keep two closings of one file apart; the system joins equal events in a row.
    _folders[inotify_add_watch(_events, folder.c_str(), IN_OPEN | IN_CLOSE_NOWRITE)] = folder;
  }

  int _events = inotify_init1(IN_NONBLOCK | IN_CLOEXEC);
  std::map<int, std::string> _folders;
};
