// The data block as the client's databases read it.
#include "server/world/message.h"

#include "server/world/data_sets.h"

namespace server {
namespace {

// Gathers rows and commands, and writes them into an envelope as "set" or "del" lists by table,
// followed by "cmds". A row has one place in a message: putting it again changes its value there.
Json& MemberOf(Json& object, std::string_view name) {
  Json* member = object.Find(name);
  return member ? *member : object.Set(name, {});
}

}  // namespace

void Message::Put(const RowId& id, Json value) {
  const auto [place, isNew] = _places.try_emplace(id, _rows.size());
  if (isNew) {
    _rows.push_back({id, std::move(value)});
  } else {
    _rows[place->second].value = std::move(value);
  }
}

void Message::Append(Message later) {
  for (Row& row : later._rows) {
    Put(row.id, std::move(row.value));
  }
  for (Json& command : later._commands) {
    AddCommand(std::move(command));
  }
}

// Five rows are split into two and three. The commands go with the second half, so that they still
// follow all rows.
std::pair<Message, Message> Message::Halves() const {
  std::pair<Message, Message> halves;
  for (size_t i = 0; i < _rows.size(); ++i) {
    (i < _rows.size() / 2 ? halves.first : halves.second).Put(_rows[i].id, _rows[i].value);
  }
  halves.second._commands = _commands;
  return halves;
}

void Message::WriteTo(Json& envelope) const {
  for (const auto& [id, value] : _rows) {
    Json& part = MemberOf(MemberOf(envelope, "data"), value.IsNull() ? "del" : "set");
    // A removal has no value left to send, so the key columns are rebuilt from the id.
    MemberOf(part, id.table).Add(value.IsNull() ? DataSet::Get(id.table).RowOf(id.key) : value);
  }
  for (const Json& command : _commands) {
    MemberOf(envelope, "cmds").Add(command);
  }
}

}  // namespace server
