// After each transaction the visible rows are gathered anew and compared with those that the client has.
#include "server/world/session.h"

#include <algorithm>
#include <utility>

namespace server {
namespace {

// Follows one client's view of the store and queues what changes in it. Hear applies watches and
// shows, gathers the visible rows, compares them with the known ones and puts messages in the
// outbox, which TakeAnswer or TakePushes empties. The store must already be indexed for the
// transaction, since visibility is read from it. Removals are remembered beyond their sending, so
// that they can be repeated.
void NoteRemovals(const std::vector<Message>& messages, std::set<RowId>& removals) {
  for (const Message& message : messages) {
    for (const Message::Row& row : message.Rows()) {
      if (row.value.IsNull()) {
        removals.insert(row.id);
      }
    }
  }
}

}  // namespace

Session::Session(const RowStore& rows, int64_t uid, std::set<Audience> watched, std::set<RowId> gone)
    : _rows(rows), _uid(uid), _watched(std::move(watched)), _pushedRemovals(std::move(gone)) {
  _known = VisibleRows(Audiences());
  SendAgain();
}

// Kingdom and alliance are read from the user's row each time, so a change of alliance changes the
// view at the next call.
std::set<Audience> Session::Audiences() const {
  std::set<Audience> audiences = _watched;
  audiences.insert(Audience::Player(_uid));
  if (const StoredRowPtr user = _rows.Find("user_info", {_uid})) {
    audiences.insert(Audience::Kingdom(user->value["kid"].AsLong()));
    audiences.insert(Audience::Alliance(user->value["alliance_id"].AsLong()));
  }
  std::erase_if(audiences, [](const Audience& audience) { return audience.id == 0; });
  return audiences;
}

void Session::Gather(const StoredRowPtr& row, RowSet& rows) const {
  // The failed insert also ends the recursion when two rows bring each other.
  if (!row || row->dataSet.isServerOnly || !rows.try_emplace(row->serial, row).second) {
    return;
  }
  for (const RowId& brought : row->sharing.brought) {
    Gather(_rows.Find(brought.table, brought.key), rows);
  }
}

RowSet Session::VisibleRows(const std::set<Audience>& audiences) const {
  RowSet visible;
  for (const Audience& audience : audiences) {
    for (const auto& [serial, row] : _rows.SeenBy(audience)) {
      Gather(row, visible);
    }
  }
  for (const RowId& id : _shown) {
    Gather(_rows.Find(id.table, id.key), visible);
  }
  return visible;
}

RowSet Session::ChangeView(const Changes& changes) {
  RowSet asked;
  for (const Changes::Watch& watch : changes.watches) {
    if (watch.uid == _uid && watch.isOn) {
      _watched.insert(watch.audience);
      for (const auto& [serial, row] : _rows.SeenBy(watch.audience)) {
        Gather(row, asked);
      }
    } else if (watch.uid == _uid) {
      _watched.erase(watch.audience);
    }
  }
  for (const Changes::Show& show : changes.shows) {
    if (show.uid == _uid) {
      _shown.insert(show.row);
      Gather(_rows.Find(show.row.table, show.row.key), asked);
    }
  }
  return asked;
}

// Sends the value that a row had at the end of this step, as the stored row may already hold a
// later one. A row that is known but no longer visible is still updated, because commands of this
// step may need it; Hear removes it at the end.
Message Session::Follow(const Changes::Step& step, const std::set<Audience>& audiences,
                        const RowSet& visible) {
  Message message;
  for (const auto& [row, value] : step.writes) {
    if (value.IsNull()) {
      if (_known.erase(row->serial) > 0) {
        message.Put(row->id, {});
      }
    } else if (visible.contains(row->serial) || _known.contains(row->serial)) {
      _known.try_emplace(row->serial, row);
      PutRow(row, value, message);
    }
  }
  for (const Changes::Command& command : step.commands) {
    if (audiences.contains(command.to)) {
      message.AddCommand(command.entry);
    }
  }
  return message;
}

void Session::Hear(const Changes& changes) {
  const RowSet asked = ChangeView(changes);
  const std::set<Audience> audiences = Audiences();
  RowSet visible = VisibleRows(audiences);

  std::set<int64_t> written;
  for (const Changes::Step& step : changes.steps) {
    for (const Changes::Write& write : step.writes) {
      written.insert(write.row->serial);
    }
  }
  // Rows that only came into view go first and those that left it last, so that commands find both.
  std::vector<Message> messages(std::max<size_t>(changes.steps.size(), 1));
  // Written rows are left out here: Follow sends them with their own step, and their final value
  // would otherwise arrive too early.
  for (const auto& [serial, row] : visible) {
    if ((!_known.contains(serial) || asked.contains(serial)) && !written.contains(serial)) {
      PutRow(row, row->value, messages.front());
    }
  }
  for (size_t i = 0; i < changes.steps.size(); ++i) {
    messages[i].Append(Follow(changes.steps[i], audiences, visible));
  }
  // Rows deleted in a step have already left _known, so this finds those that still exist but went
  // out of view.
  for (const auto& [serial, row] : _known) {
    if (!visible.contains(serial)) {
      messages.back().Put(row->id, {});
    }
  }
  _known = std::move(visible);

  for (Message& message : messages) {
    if (!message.IsEmpty()) {
      _outbox.push_back(std::move(message));
    }
  }
  if (std::ranges::find(changes.missers, _uid) != changes.missers.end()) {
    SendAgain();
  }
}

void Session::SendAgain() {
  Message& message = _outbox.emplace_back();
  for (const auto& [serial, row] : _known) {
    PutRow(row, row->value, message);
  }
  PutRemovals(_pushedRemovals, message);
}

void Session::Summarize() {
  // The waiting values can be dropped, since the current ones are queued next. Their removals
  // can't: the client may still have those rows.
  NoteRemovals(std::exchange(_outbox, {}), _pushedRemovals);
  SendAgain();
}

std::set<RowId> Session::Gone() const {
  const RowSet visible = VisibleRows(Audiences());
  std::set<RowId> gone = _pushedRemovals;
  for (const auto& [serial, row] : _known) {
    if (!visible.contains(serial)) {
      gone.insert(row->id);
    }
  }
  return gone;
}

void Session::CatchUp() {
  // Gone compares with the old _known, so it must run before that is replaced. Summarize needs the
  // new one, to skip removals of rows that are visible again.
  _pushedRemovals = Gone();
  _known = VisibleRows(Audiences());
  Summarize();
}

// A row removed and made again under the same key has a new serial, and counts only once that one
// is known.
bool Session::Has(const RowId& id) const {
  const StoredRowPtr row = _rows.Find(id.table, id.key);
  return row && _known.contains(row->serial);
}

// The value is a copy, so the view rules change what this player gets and not the stored row.
void Session::PutRow(const StoredRowPtr& row, Json value, Message& message) const {
  for (const auto& rule : row->dataSet.viewRules) {
    rule(value, _uid);
  }
  message.Put(row->id, std::move(value));
}

void Session::PutRemovals(const std::set<RowId>& ids, Message& message) const {
  for (const RowId& id : ids) {
    if (!Has(id)) {
      message.Put(id, {});
    }
  }
}

Message Session::TakeAnswer() {
  Message answer;
  // Repeated removals go in first, so that a waiting message which brings a row back overrides its
  // removal.
  PutRemovals(std::exchange(_latestRemovals, {}), answer);
  for (Message& message : std::exchange(_outbox, {})) {
    answer.Append(std::move(message));
  }
  return answer;
}

std::vector<Message> Session::TakePushes() {
  if (_outbox.empty()) {
    return {};
  }
  // If the last pushes removed a row, these repeat it once, in the last message. With an empty
  // outbox the early return keeps such removals for the next message.
  const std::set<RowId> repeated = std::exchange(_latestRemovals, {});
  NoteRemovals(_outbox, _latestRemovals);
  _pushedRemovals.insert(_latestRemovals.begin(), _latestRemovals.end());
  PutRemovals(repeated, _outbox.back());
  return std::exchange(_outbox, {});
}

}  // namespace server
