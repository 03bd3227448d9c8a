// Fills the table with low and high items in turn.
#include "framework/ui/sample/tableveiw_ex_tester.h"

#include <memory>

#include "engine/scene/component_type.h"

namespace Brimwork {

// Fills a table with ten items that alternate between two templates, with heights of 60 and 100,
// so that cells of both kinds scroll in one list.
REGISTER_COMPONENT(TableviewExElement);
REGISTER_COMPONENT(TableviewExElement1);
REGISTER_COMPONENT(TableveiwExTester);

namespace {

constexpr int Items = 10;

class SampleItem : public TableViewData {
 public:
  explicit SampleItem(int templateIndex) : _templateIndex(templateIndex) {}
  engine::Vector2 GetSize() const override { return {100, _templateIndex == 0 ? 60 : 100}; }
  int GetTemplateIndex() const override { return _templateIndex; }

 private:
  int _templateIndex;
};

}  // namespace

void TableveiwExTester::Describe(engine::ComponentDescription<TableveiwExTester>& type) {
  type.Field("table", &TableveiwExTester::table);
}

void TableveiwExTester::OnBegin() {
  // Even indices get template 0, odd ones template 1. Without a table the condition fails at once
  // and nothing is added.
  for (int i = 0; table && i < Items; ++i) {
    table->addChild(std::make_shared<SampleItem>(i % 2));
  }
}

}  // namespace Brimwork
