// Data blocks: what they do to the rows, and in which order the events tell of it.
#include "framework/service/database_manager.h"

#include <gmock/gmock.h>

#include <cstddef>

#include "framework/service/text_keyed_database.h"
#include "support/log_capture.h"

#pragma GCC diagnostic ignored "-Winvalid-offsetof"

namespace Brimwork {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MarkCell : public BaseDatabaseCellV2 {
 public:
  int64_t uid = 0;
  int64_t mark_id = 0;
  std::string name;
  int32_t level = 0;

  // Rows of another uid are stored all the same: KeysOfOneHashAreStillDifferent counts one whose
  // uid is 4294967297.
  bool FilterPassed() override { return uid == 1; }
  void FillMissingParams() override { uid = 1; }

 protected:
  // The column names are the keys looked for in the JSON rows. Each column type has to fit its
  // field, Long for int64_t and Int for int32_t, since the layout knows a field only by its
  // offset. Both tables are static because the layout is handed out by reference.
  const RowLayout& Layout() const override {
    static const Column columns[] = {{"uid", ColumnType::Long, offsetof(MarkCell, uid)},
                                     {"mark_id", ColumnType::Long, offsetof(MarkCell, mark_id)},
                                     {"name", ColumnType::String, offsetof(MarkCell, name)},
                                     {"level", ColumnType::Int, offsetof(MarkCell, level)}};
    static const RowLayout layout{"MarkCell", columns};
    return layout;
  }
  // The order of the two parts matters to callers: Find({1, 7}) means uid 1 and mark_id 7.
  IDatabaseKey MakeKey() const override { return {uid, mark_id}; }
};

// Each Number makes a type of its own with its own static name, so one row class serves two
// databases, "mark1" and "mark2", within the same block.
template <int Number>
class MarkDatabase : public BaseDatabaseV2<MarkCell> {
 public:
  const std::string& Name() const override {
    static const std::string name = "mark" + std::to_string(Number);
    return name;
  }
};

/// A row that keeps whatever columns it is sent.
class NoteCell : public BaseDatabaseCell {
 public:
  // Notes are found by the text of their "id" column, as in Find("a").
  std::string KeyText() const override { return columns["id"].AsText(); }
  void AutoFill(const Json& data) override {
    for (const Json::Member& member : data.Members()) {
      // Sets column by column, so a column that the data leaves out keeps its former value. No
      // time is compared here; late values have to be held back by the caller.
      columns.Set(member.Key(), member.value);
    }
  }

  Json columns;
};

class NoteDatabase : public BaseDatabase<NoteCell> {
 public:
  const std::string& Name() const override {
    static const std::string name = "note";
    return name;
  }
};

class DataBlocks : public testing::Test, public Managed {
 protected:
  DataBlocks() {
    manager.Initialize(nullptr);
    manager.RegisterDatabaseMap("mark1", DatabaseType::Of<MarkDatabase<1>>());
    manager.RegisterDatabaseMap("mark2", DatabaseType::Of<MarkDatabase<2>>());
    marks = manager.RetrieveDatabase<MarkDatabase<1>>();
    // Only "mark1" is recorded from the start. A test that wants the events of "mark2" calls
    // Record for it with a prefix.
    Record(*marks, "");
  }

  // Turns events into short texts: "+a" for an added row named a, "all+2" for a batch of two. The
  // lambdas copy the prefix because they are called long after Record has returned.
  template <class Database>
  void Record(Database& database, const std::string& prefix) {
    const auto one = [this, prefix](const char* what) {
      return [this, prefix, what](const std::shared_ptr<MarkCell>& row) {
        events.push_back(prefix + what + row->name);
      };
    };
    const auto batch = [this, prefix](const char* what) {
      return [this, prefix, what](const std::vector<std::shared_ptr<MarkCell>>& rows) {
        events.push_back(prefix + what + std::to_string(rows.size()));
      };
    };
    database.OnAdd.Add(one("+"));
    database.OnModify.Add(one("~"));
    database.OnDelete.Add(one("-"));
    database.OnBatchAdd.Add(batch("all+"));
    database.OnBatchModify.Add(batch("all~"));
    database.OnBatchDelete.Add(batch("all-"));
  }

  // Single quotes stand for double ones to keep the blocks readable, so no text in a block may
  // contain an apostrophe. The events are cleared first; a test therefore sees only those of its
  // latest block.
  void Apply(int64_t time, std::string block) {
    std::ranges::replace(block, '\'', '"');
    events.clear();
    manager.ReceiveData(Json::Parse(block), time);
  }

  /// Name and level of mark 7, "none" when there is none.
  std::string Seven() {
    const auto row = marks->Find({1, 7});
    return row ? row->name + std::to_string(row->level) : "none";
  }

  DatabaseManager manager;
  std::shared_ptr<MarkDatabase<1>> marks;
  std::vector<std::string> events;
};

TEST_F(DataBlocks, AllRowsAreWrittenBeforeTheFirstEvent) {
  Apply(10,
        "{'set': {'mark1': [{'uid': 1, 'mark_id': 1, 'name': 'a'}, {'uid': 1, 'mark_id': 2, 'name': 'b'}]}}");
  EXPECT_THAT(events, ElementsAre("+a", "+b", "all+2"));

  Record(*manager.RetrieveDatabase<MarkDatabase<2>>(), "2");
  // The events of "mark2" come last, yet its row is already there when the first change in "mark1"
  // is told.
  marks->OnModify.Add([this](const std::shared_ptr<MarkCell>&) {
    EXPECT_EQ(manager.RetrieveDatabase<MarkDatabase<2>>()->Count(), 1U);
  });
  // Rows 1 and 2 exist before. Row 1 is named nowhere in "set" and goes; row 2 is changed; rows 3
  // and 4 are added, and 3 is changed by its second entry. Row 4 is then deleted, so it has both
  // "+d" and "-d", and rows 2 and 3 remain.
  Apply(20, R"({'del': {'mark1': [{'uid': 1, 'mark_id': 4}]},
                'set': {'mark2': [{'uid': 1, 'mark_id': 1, 'name': 'x'}],
                        'mark1': [{'uid': 1, 'mark_id': 2, 'level': 5}, {'uid': 1, 'mark_id': 3, 'name': 'c'},
                                  {'uid': 1, 'mark_id': 4, 'name': 'd'}, {'uid': 1, 'mark_id': 3, 'level': 1}]},
                'del_all': ['mark1', 'unknown']})");
  // The database named in "del_all" comes first; what "set" names survives, and "del" comes last.
  EXPECT_THAT(events,
              ElementsAre("+c", "+d", "all+2", "~b", "~c", "all~2", "-a", "-d", "all-2", "2+x", "2all+1"));
  EXPECT_EQ(marks->Count(), 2U);
}

TEST_F(DataBlocks, LateDataNeverReplacesNewer) {
  Apply(90, "{'set': {'mark1': [{'uid': 1, 'mark_id': 7, 'name': 'new'}]}}");
  // The name carries time 90 and beats 80. The level was not in the first block, so nothing newer
  // stands against the 3.
  Apply(80, "{'set': {'mark1': [{'uid': 1, 'mark_id': 7, 'name': 'old', 'level': 3}]}}");
  EXPECT_EQ(Seven(), "new3") << "only the column that no newer data had is taken";
  EXPECT_THAT(events, ElementsAre("~new", "all~1"));

  Apply(100, "{'del': {'mark1': [{'uid': 1, 'mark_id': 7}]}}");
  Apply(95, "{'set': {'mark1': [{'uid': 1, 'mark_id': 7, 'name': 'ghost'}]}}");
  EXPECT_EQ(Seven(), "none") << "a deleted row does not come back";
  // A time equal to that of the deletion is not late. The level is 0 and not 3, because the row
  // starts afresh.
  Apply(100, "{'set': {'mark1': [{'uid': 1, 'mark_id': 7, 'name': 'again'}]}}");
  EXPECT_EQ(Seven(), "again0");
}

TEST_F(DataBlocks, CustomRowsGetTheirMissingKeyColumns) {
  // The uid is missing and must be filled in before the key is made; with uid 0 the row would not
  // be found under {1, 7}.
  Apply(10, "{'set_custom': {'mark1': [{'mark_id': 7, 'name': 'mine'}]}}");
  EXPECT_EQ(Seven(), "mine0");
}

TEST_F(DataBlocks, WhatListenersApplyWaitsForItsTurn) {
  marks->OnAdd.Add([this](const std::shared_ptr<MarkCell>& row) {
    if (row->mark_id == 7) {
      // Called directly and not through Apply, which would clear the events recorded so far.
      manager.ReceiveData(Json::Parse(R"({"set": {"mark1": [{"uid": 1, "mark_id": 8, "name": "second"}]}})"),
                          11);
    } else {
      // Runs for row 8, while its block is still being told. The "all+1" that follows shows that
      // the release waits as well.
      marks->Release();
    }
  });
  Apply(10, "{'set': {'mark1': [{'uid': 1, 'mark_id': 7, 'name': 'first'}]}}");
  EXPECT_THAT(events, ElementsAre("+first", "all+1", "+second", "all+1"));
  EXPECT_EQ(marks->Count(), 0U);
}

TEST_F(DataBlocks, MalformedPartsAreSkipped) {
  // One database serves all the blocks, so a row left behind by any of them would also show in the
  // later counts.
  for (const char* block :
       {"null", "[]", "{}", "{'set': [], 'del': 5, 'del_all': 'mark1', 'set_custom': {}}",
        "{'set': {'mark1': {}}}", "{'set': {'mark1': []}}", "{'set': {'unknown': [{'uid': 1}]}}",
        "{'set': {'mark1': [null, 3, 'row', [1]]}, 'del': {'mark1': [null, 7]}}"}) {
    Apply(10, block);
    EXPECT_THAT(events, IsEmpty()) << block;
    EXPECT_EQ(marks->Count(), 0U) << block;
  }
}

TEST_F(DataBlocks, MalformedPartsAreNamedInTheLog) {
  LogCapture log;
  Apply(10, "{'set': {'mark1': []}, 'del': {'mark2': {}}, 'del_all': 'mark1'}");
  EXPECT_EQ(log.Count("mark1  receive data is null or empty"), 1);
  EXPECT_EQ(log.Count("mark2  remove data is null or empty"), 1);
  EXPECT_EQ(log.Count("\"mark1\" is not a list"), 1);
}

TEST_F(DataBlocks, ANewRowTakesThePlaceOfTheOneRemovedLast) {
  Apply(10, "{'set': {'mark1': [{'mark_id': 1}, {'mark_id': 2}, {'mark_id': 3}]}}");
  Apply(20, "{'del': {'mark1': [{'mark_id': 1}, {'mark_id': 3}]}}");
  // Rows 1 and 3 left the first and the third place free, in that order. Row 4 takes the third,
  // row 5 the first, and row 6 goes to the end.
  Apply(30, "{'set': {'mark1': [{'mark_id': 4}, {'mark_id': 5}, {'mark_id': 6}]}}");
  std::vector<int64_t> order;
  for (const MarkCell* row : marks->Rows()) {
    order.push_back(row->mark_id);
  }
  EXPECT_THAT(order, ElementsAre(5, 2, 4, 6));
}

TEST_F(DataBlocks, KeysOfOneHashAreStillDifferent) {
  EXPECT_EQ(IDatabaseKey(1, 2).GetHashCode(), 5859944U);
  // 4294967297 is 2^32 + 1, so its lower 32 bits equal those of 1. With equal hashes, only
  // comparing the whole keys tells the two rows apart.
  EXPECT_EQ(IDatabaseKey(4294967297, 2).GetHashCode(), 5859944U);
  Apply(10, "{'set': {'mark1': [{'uid': 1, 'mark_id': 2}, {'uid': 4294967297, 'mark_id': 2}]}}");
  EXPECT_EQ(marks->Count(), 2U);
}

TEST_F(DataBlocks, RowsWithoutASchemaAreStampedByColumnName) {
  const auto notes = std::make_shared<NoteDatabase>();
  manager.RegisterDatabase(notes);
  Apply(90, "{'set': {'note': [{'id': 'a', 'text': 'new'}]}}");
  Apply(80, "{'set': {'note': [{'id': 'a', 'text': 'old', 'size': 3}]}}");
  EXPECT_EQ(notes->Find("a")->columns.Write(), R"({"id":"a","text":"new","size":3})");

  LogCapture log;
  // Rows without a layout cannot be set as custom ones. That part is logged and adds no "b", while
  // "del" still removes "a".
  Apply(100, "{'set_custom': {'note': [{'id': 'b'}]}, 'del': {'note': [{'id': 'a'}]}}");
  EXPECT_EQ(log.Count("not implemented"), 1);
  EXPECT_EQ(notes->Count(), 0U) << "the rest of the block counts";
}

TEST_F(DataBlocks, RowsOutliveTheirDatabase) {
  Apply(10, "{'set': {'mark1': [{'uid': 1, 'mark_id': 7, 'name': 'kept'}]}}");
  const auto row = marks->Find({1, 7});
  manager.Release();
  EXPECT_EQ(row->name, "kept");
  // The fixture still holds the old database through marks, so a new one cannot turn up at the
  // same address.
  EXPECT_NE(manager.RetrieveDatabase("mark1"), marks) << "the next use gets a new, empty database";
}

TEST_F(DataBlocks, RegistrationMistakesAreReported) {
  // The constructor of the fixture has already registered this type.
  EXPECT_THROW(manager.RegisterDatabase<MarkDatabase<1>>(), std::logic_error);
  EXPECT_THAT(
      [this] { manager.RetrieveDatabase<NoteDatabase>(); },
      testing::ThrowsMessage<std::logic_error>(testing::EndsWith("NoteDatabase don't has name dict")));
  // Asking by an unknown name gives null, whereas asking by an unregistered type throws.
  EXPECT_EQ(manager.RetrieveDatabase("mark3"), nullptr);
}

}  // namespace
}  // namespace Brimwork
