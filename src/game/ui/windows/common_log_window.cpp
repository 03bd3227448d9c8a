// One card for each line of the history, with its time and perhaps a picture.
#include "game/ui/windows/common_log_window.h"

#include "game/ui/kit.h"

namespace {

/// Lines for tests and the gallery.
class SampleLine : public ICommonIconLogItemCellData {
 public:
  // The index alone decides the time, the text and the icon of the line.
  explicit SampleLine(size_t line) : _line(line) {}
  CommonLogItemStyle GetStyle() const override { return CommonLogItemStyle::SimpleIcon; }
  std::string GetDisplayTitle() const override { return std::to_string(19 - 2 * _line) + ":30"; }
  std::string GetDisplayContent() const override { return Deeds[_line % std::size(Deeds)]; }
  std::string GetIcon() const override { return Icons[_line % std::size(Icons)]; }

 private:
  static constexpr const char* Deeds[] = {"Merlin has called everybody to arms",
                                          "Arwen has found Morgana's city", "Merlin has minted 150 diamonds"};
  static constexpr const char* Icons[] = {"sp_icon_train", "sp_icon_search", "sp_icon_diamond"};

  size_t _line;
};

class SampleTitle : public ICommonLogDelegate {
 public:
  std::string GetDisplayTitle() const override { return "SKILL LOG"; }
};

}  // namespace

// One line of the list. It has places for both kinds of picture, and OnFeed shows at most one of
// them, since a line has a single style.
class CommonLogItemCell : public ListCell<ICommonLogItemCellData> {
 public:
  using Self = CommonLogItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ICommonLogItemCellData& line) override;

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Image> _simpleIcon;
  Ref<engine::Text> _time;
  Ref<engine::Text> _content;
};

REGISTER_PART(CommonLogItemCell);
REGISTER_WINDOW(CommonLogUIMediator);

void CommonLogItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 88).CardRow();
  card.Part(BIND(_baseIcon)).Size(60, 60);
  card.Image(BIND(_simpleIcon, "p_icon_simple")).Size(56, 56);
  card.Text(BIND(_time, "p_text_time")).Small().Size(180, 0);
  card.Paragraph(BIND(_content, "p_text_content"));
}

void CommonLogItemCell::OnFeed(const ICommonLogItemCellData& line) {
  const CommonLogItemStyle style = line.GetStyle();
  const auto* picture = dynamic_cast<const ICommonIconLogItemCellData*>(&line);
  const auto* thing = dynamic_cast<const ICommonBaseIconLogItemCellData*>(&line);
  // A picture needs the style and the interface together. A line that says SimpleIcon without
  // implementing ICommonIconLogItemCellData still gets its time and text, with no image.
  const bool hasPicture = picture && style == CommonLogItemStyle::SimpleIcon;
  const bool hasThing = thing && style == CommonLogItemStyle::BaseIcon;
  _time->SetText(line.GetDisplayTitle());
  _content->SetText(line.GetDisplayContent());
  // Set to true or false on every feed, so a card that is fed another line does not keep the image
  // of the previous one.
  SetVisible(_simpleIcon, hasPicture);
  if (hasPicture) {
    ShowSprite(_simpleIcon, picture->GetIcon());
  }
  SetVisible(_baseIcon, hasThing);
  // Also guards the pointer: hasThing is false when the cast gave null.
  if (hasThing) {
    _baseIcon->FeedData(thing->GetData());
  }
}

void CommonLogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_text_title")).Sample([] {
    CommonLogParameter sample{.logDelegate = std::make_shared<SampleTitle>()};
    for (size_t line = 0; line < 8; ++line) {
      sample.logItems.push_back(std::make_shared<SampleLine>(line));
    }
    return sample;
  });
  // The text for an empty history is given to the list here, so OnOpen needs no separate case for
  // it.
  window.List<CommonLogItemCell>(BIND(_list, "p_table_log")).Empty("id_no_records");
}

void CommonLogUIMediator::OnOpen(const CommonLogParameter& given) {
  // Without a delegate the title is set to an empty text.
  _title->SetText(given.logDelegate ? given.logDelegate->GetDisplayTitle() : "");
  _list->SetItems(given.logItems);
}
