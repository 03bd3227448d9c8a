// Lines of a history.
#include "game/ui/windows/common_log_ui_mediator.h"

#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/required_data.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/ui_component_helper.h"

// Shows log lines under a title, or a text for the empty case when there are none. Show packs the
// lines, the title delegate and a style into a shared Parameter and opens the window by its UI
// name. OnOpen unpacks that Parameter and adds the lines to the table, whose cells receive them in
// OnFeedData. There the line's own GetStyle picks the layout, and a picture appears if the line
// also implements the interface that goes with that style.
REGISTER_WINDOW(CommonLogUIMediator);
REGISTER_PART(CommonLogItemCell);

namespace {

/// Shown by `game --window`.
class SampleLine : public ICommonIconLogItemCellData {
 public:
  CommonLogItemStyle GetStyle() const override { return CommonLogItemStyle::SimpleIcon; }
  std::string GetDisplayTitle() const override { return "12:30"; }
  std::string GetDisplayContent() const override { return "Fire Spirit has used Quick March"; }
  std::string GetIcon() const override { return "sp_icon_gift"; }
};

class SampleTitle : public ICommonLogDelegate {
 public:
  std::string GetDisplayTitle() const override { return "SKILL LOG"; }
};

}  // namespace

void CommonLogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(_title), "p_text_title");
  window.Bind(FIELD(_emptyGroup), "p_group_empty");
  // The label sits inside the empty group, so OnOpen switches the group and does not have to touch
  // the text.
  window.Bind(FIELD(_emptyText), "p_text_empty").In("p_group_empty").Label("id_no_records");
  window.Bind(FIELD(_listGroup), "p_group_list");
  window.Bind(FIELD(_list), "p_table_log").In("p_group_list").Cells<CommonLogItemCell>();
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->logDelegate = std::make_shared<SampleTitle>();
    for (int i = 0; i < 8; ++i) {
      parameter->logItems.push_back(std::make_shared<SampleLine>());
    }
    return parameter;
  });
}

// The other Show overload ends here too, once it has converted its list. The items are taken by
// value so that they can be moved into the Parameter without a second copy.
void CommonLogUIMediator::Show(Items items, std::shared_ptr<ICommonLogDelegate> logDelegate,
                               CommonLogItemStyle logStyle) {
  const auto parameter = std::make_shared<Parameter>();
  parameter->logItems = std::move(items);
  parameter->logDelegate = std::move(logDelegate);
  parameter->LogStyle = logStyle;
  UIManager::Instance().Open(UINameConstant::CommonLogUIMediator, parameter);
}

void CommonLogUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const Parameter& log = Required<Parameter>(parameter);
  // The delegate may be null; the title is then blanked.
  _title->SetText(log.logDelegate ? log.logDelegate->GetDisplayTitle() : "");
  // The two groups get opposite conditions, so exactly one of them is active after opening.
  _emptyGroup->SetActive(log.logItems.empty());
  _listGroup->SetActive(!log.logItems.empty());
  _list->clear();
  for (const auto& item : log.logItems) {
    _list->addChild(item);
  }
}

// Both layouts have their own time and content labels, which is why OnFeedData picks a pair to
// write to. The two icon holders lie within the icon layout, so switching that off hides them as
// well.
void CommonLogItemCell::Describe(WindowDescription<Self>& cell) {
  cell.Layered().Size(0, 76);
  cell.Bind(FIELD(_textLayout), "p_layout_text");
  cell.Bind(FIELD(_textTime), "p_text_time").In("p_layout_text");
  cell.Bind(FIELD(_textContent), "p_text_content").In("p_layout_text");
  cell.Bind(FIELD(_iconLayout), "p_layout_icon");
  cell.Bind(FIELD(_baseIconHolder), "p_holder_base_icon").In("p_layout_icon");
  cell.Bind(FIELD(_baseIconRoot), "p_base_icon_root").In("p_holder_base_icon");
  cell.Bind(FIELD(_simpleIconHolder), "p_holder_simple_icon").In("p_layout_icon");
  cell.Bind(FIELD(_simpleIcon), "p_icon_simple").In("p_holder_simple_icon");
  cell.Bind(FIELD(_iconTime), "p_text_icon_time").In("p_layout_icon");
  cell.Bind(FIELD(_iconContent), "p_text_icon_content").In("p_layout_icon");
}

void CommonLogItemCell::OnFeedData(const DataObject& data) {
  const auto* line = data.As<ICommonLogItemCellData>();
  const CommonLogItemStyle style = line ? line->GetStyle() : CommonLogItemStyle::None;
  // A null line was given the style None just above, so past this check the line can be
  // dereferenced.
  if (style == CommonLogItemStyle::None) {
    return;
  }
  // Any style other than Text uses the icon layout: for SimpleIcon the title goes to _iconTime and
  // the content to _iconContent.
  const bool isText = style == CommonLogItemStyle::Text;
  _textLayout->SetActive(isText);
  _iconLayout->SetActive(!isText);
  (isText ? _textTime : _iconTime)->SetText(line->GetDisplayTitle());
  (isText ? _textContent : _iconContent)->SetText(line->GetDisplayContent());
  _simpleIconHolder->SetActive(style == CommonLogItemStyle::SimpleIcon);
  _baseIconHolder->SetActive(style == CommonLogItemStyle::BaseIcon);
  // The line interfaces inherit virtually, so going down from the base needs a dynamic_cast. It
  // gives null for a line that announces a style without implementing its interface, and the text
  // then stands without a picture.
  const auto* icon = dynamic_cast<const ICommonIconLogItemCellData*>(line);
  if (icon && style == CommonLogItemStyle::SimpleIcon) {
    ShowSprite(_simpleIcon, icon->GetIcon());
  }
  const auto* thing = dynamic_cast<const ICommonBaseIconLogItemCellData*>(line);
  if (thing && style == CommonLogItemStyle::BaseIcon) {
    // Replacing the children keeps a cell that is fed repeatedly from piling up icons. The result
    // is checked because it can be null.
    if (auto* shown =
            UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>(BaseIcon::Prefab, *_baseIconRoot)) {
      shown->FeedData(thing->GetData());
    }
  }
}
