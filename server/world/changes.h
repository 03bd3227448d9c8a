// Changes: what a transaction has to tell, in the order in which it was written.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/json.h"
#include "server/world/row_store.h"

namespace server {

/// A line of chat that the server says in somebody's name.
struct Speech {
  int64_t from;
  int64_t to;  // a user or a group of the gate
  bool isGroup;
  std::string message;
};

struct Changes {
  struct Write {
    StoredRowPtr row;
    Json value;  // at the end of its step; null for a removal
  };
  struct Command {
    Audience to;
    Json entry;
  };
  /// Rows, and the commands that follow them: as much as one message can keep in order.
  struct Step {
    std::vector<Write> writes;
    std::vector<Command> commands;
  };
  struct Watch {
    int64_t uid;
    Audience audience;
    bool isOn;
  };
  struct Show {
    int64_t uid;
    RowId row;
  };

  bool ConcernsSessions() const {
    return !(steps.empty() && watches.empty() && shows.empty() && missers.empty());
  }

  std::vector<Step> steps;
  std::vector<Watch> watches;
  std::vector<Show> shows;
  std::vector<int64_t> missers;  // players who may have missed something
  std::vector<Speech> speeches;
};

}  // namespace server
