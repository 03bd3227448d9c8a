// Session: what one logged-in client may see, what it has been sent, and what still waits for it.
#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "server/world/changes.h"
#include "server/world/message.h"
#include "server/world/row_store.h"

namespace server {

class Session {
 public:
  /// Begins with all that the player may see.
  Session(const RowStore& rows, int64_t uid, std::set<Audience> watched = {}, std::set<RowId> gone = {});

  const std::set<Audience>& Watched() const { return _watched; }
  /// Whether the client should have this row.
  bool Has(const RowId& id) const;

  /// Queues what a committed transaction means for this client.
  void Hear(const Changes& changes);
  /// The same for a client that needn't hear it yet: only its view is followed until CatchUp.
  void Miss(const Changes& changes) { ChangeView(changes); }
  /// What the client may have by now and shouldn't.
  std::set<RowId> Gone() const;
  /// Queues what there is now, and removes what has gone, in place of all that waits.
  void CatchUp();
  /// Queues a message that tells nothing but the time.
  void QueueTime() { _outbox.emplace_back(); }
  /// Queues every row that the client should have, and those that pushes have removed: some may have been
  /// lost.
  void SendAgain();
  /// The same in place of all that waits.
  void Summarize();

  size_t Waiting() const { return _outbox.size(); }
  /// All that waits, as the one message that an answer can carry.
  Message TakeAnswer();
  std::vector<Message> TakePushes();

 private:
  std::set<Audience> Audiences() const;
  /// Adds a row and all that it brings.
  void Gather(const StoredRowPtr& row, RowSet& rows) const;
  RowSet VisibleRows(const std::set<Audience>& audiences) const;
  /// Follows the watches and shows; returns the rows that they ask to be sent whether known or not.
  RowSet ChangeView(const Changes& changes);
  Message Follow(const Changes::Step& step, const std::set<Audience>& audiences, const RowSet& visible);
  /// Adds a row as this player gets it. A null value removes it.
  void PutRow(const StoredRowPtr& row, Json value, Message& message) const;
  /// Adds the removal of those of these rows that the client shouldn't have.
  void PutRemovals(const std::set<RowId>& ids, Message& message) const;

  const RowStore& _rows;
  int64_t _uid;
  std::set<Audience> _watched;
  std::set<RowId> _shown;
  RowSet _known;  // what the client has once the outbox is delivered
  std::vector<Message> _outbox;

  std::set<RowId> _pushedRemovals;
  // A push may overtake an answer, whose row would then come back for good: the next message removes it
  // again.
  std::set<RowId> _latestRemovals;
};

}  // namespace server
