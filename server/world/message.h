// Message: the rows and commands of one push or answer.
#pragma once

#include <map>
#include <utility>
#include <vector>

#include "base/json.h"
#include "server/world/row_key.h"

namespace server {

class Message {
 public:
  bool IsEmpty() const { return _rows.empty() && _commands.empty(); }

  /// Takes the place of what the message has said of this row so far. A null value removes the row.
  void Put(const RowId& id, Json value);
  void AddCommand(Json entry) { _commands.push_back(std::move(entry)); }
  void Append(Message later);
  /// Two messages that say the same, the first of them without commands.
  std::pair<Message, Message> Halves() const;

  struct Row {
    RowId id;
    Json value;
  };
  const std::vector<Row>& Rows() const { return _rows; }

  /// Writes "data" and "cmds" where there are any.
  void WriteTo(Json& envelope) const;

 private:
  std::vector<Row> _rows;
  std::map<RowId, size_t> _places;  // in _rows
  std::vector<Json> _commands;
};

}  // namespace server
