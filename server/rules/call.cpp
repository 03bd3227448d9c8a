// Hands a call's requests on to its transaction.
#include "server/rules/call.h"

#include "server/world/transaction.h"

namespace server {

int64_t Call::Now() const {
  return _rows.Store().Now();
}

int64_t Call::NextId(std::string_view counter) {
  return _rows.Store().NextId(counter);
}

int64_t Call::Random(int64_t count) {
  return _rows.Store().Random(count);
}

// Flushes first, so the transaction sees the rows changed so far. Push, Show, SendAgain, Watch and
// Unwatch go through here and so come behind those changes; Now, NextId and Random skip the flush.
Transaction& Call::Store() {
  _rows.Flush();
  return _rows.Store();
}

void Call::Push(Audience to, std::string_view command, Json content) {
  Store().Push(to, command, std::move(content));
}

void Call::Show(std::string_view table, const Key& key) {
  Store().Show(uid, table, key);
}

void Call::SendAgain() {
  Store().SendAgain(uid);
}

void Call::Watch(Audience audience) {
  Store().Watch(uid, audience);
}

void Call::Unwatch(Audience audience) {
  Store().Unwatch(uid, audience);
}

// If the work throws, the last flush is skipped and the exception reaches the caller. Committing
// is also left to the caller.
void WorkAs(Transaction& transaction, int64_t uid, const std::function<void(Call&)>& work) {
  OpenRows rows(transaction);
  Call call(rows, uid);
  work(call);
  rows.Flush();
}

}  // namespace server
