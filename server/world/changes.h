// Changes: what a transaction has to tell, in the order in which it was written.
#pragma once

#include <cstdint>
#include <vector>

#include "base/json.h"
#include "server/world/row_store.h"

namespace server {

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

  bool IsEmpty() const { return steps.empty() && watches.empty() && shows.empty(); }

  std::vector<Step> steps;
  std::vector<Watch> watches;
  std::vector<Show> shows;
};

}  // namespace server
