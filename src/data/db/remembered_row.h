// RememberedRow: a row of another database that is looked up until it is found, and again once it is gone.
#pragma once

#include <memory>

template <class Row>
class RememberedRow {
 public:
  template <class Find>
  std::shared_ptr<Row> Get(Find find) const {
    std::shared_ptr<Row> row = _row.lock();
    if (!row) {
      _row = row = find();
    }
    return row;
  }

  void Forget() { _row.reset(); }

 private:
  mutable std::weak_ptr<Row> _row;
};
