// Databases whose columns no schema knows, as scripts define them: a row's key is one text, and its columns
// are stamped by name. Data blocks and events treat them like every other database.
#pragma once

#include <map>
#include <string>

#include "framework/core/n_logger.h"
#include "framework/service/database_base.h"

namespace Brimwork {

/// A row that is known by a text.
class IDatabaseCell {
 public:
  virtual ~IDatabaseCell() = default;
  virtual std::string KeyText() const = 0;
};

class BaseDatabaseCell : public BaseDatabaseCellV2, public IDatabaseCell {
 public:
  static IDatabaseKey KeyOf(std::string text) { return IDatabaseKey(0, std::move(text)); }

  int64_t GetPropertyUpdateTimeStamp(std::string_view name) const override;
  void SetPropertyUpdateTimeStamp(std::string_view name, int64_t stamp) override;
  bool StampColumns(const Json& data, int64_t time) override;
  const RowLayout& Layout() const final;

 protected:
  IDatabaseKey MakeKey() const final { return KeyOf(KeyText()); }

 private:
  std::map<std::string, int64_t, std::less<>> _stampsByName;
};

template <class T>
class BaseDatabase : public BaseDatabaseV2<T> {
 public:
  std::shared_ptr<T> Find(std::string key) const { return BaseDatabaseV2<T>::Find(T::KeyOf(std::move(key))); }
  std::shared_ptr<T> Delete(std::string key) { return BaseDatabaseV2<T>::Delete(T::KeyOf(std::move(key))); }

  /// Such rows can't supply a missing key. It is logged, not thrown: the rest of the block still counts.
  void ReceiveCustomData(const Json&, int64_t) final {
    NLogger::Error("{0}  ReceiveCustomData is not implemented", this->Name());
  }
};

}  // namespace Brimwork
