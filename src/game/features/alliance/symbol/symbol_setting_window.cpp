// AllianceSymbolSettingMediator: the leader designs the banner on two wheels, one of flags and one of
// patterns.
#include <span>

#include "framework/ui/infinite_scroll.h"
#include "framework/ui/ui_center_on_child.h"
#include "game/features/alliance/alliance_kit.h"

// Lets the player pick a flag and a pattern, and hands them back as one symbol code. OnOpen splits
// the alliance's code into flag, shield and pattern, draws the preview and fills two wheels. A
// wheel clones a hidden template into a row of cells, and when a cell comes to rest it reports the
// picture in the frame through onChosen. The window stores that index and redraws the preview from
// both fields. Confirming packs the three parts together for the opener's callback. Cells remember
// the index of their picture, which is how a resting cell is turned back into a choice.
class AllianceSymbolCell : public BaseComponent {
 public:
  using Self = AllianceSymbolCell;
  static void Describe(WindowDescription<Self>& part) {
    part.Size(84, 96);
    part.Stack().Image(BIND(_imageSymbol, "p_icon_banner_image")).Grow();
  }

  void Show(const char* image, int32_t index) {
    SymbolIndex = index;
    ShowSprite(_imageSymbol, image);
  }
  void Release() override { ReleaseSprite(_imageSymbol); }

  int32_t SymbolIndex = 0;

 private:
  Ref<engine::Image> _imageSymbol;
};

REGISTER_PART(AllianceSymbolCell);

/// A wheel of pictures without an end. The one in the frame is chosen.
class AllianceSymbolSelectView : public BaseComponent {
 public:
  using Self = AllianceSymbolSelectView;
  static void Describe(WindowDescription<Self>& part);

  /// `onChosen` is told the picture's index whenever a drag ends.
  void Show(std::span<const char* const> images, int32_t selectedIndex, Delegate<void(int32_t)> onChosen);

 private:
  // Distance between the middles of neighbouring cells, and also the width of the frame. The
  // one-place shift in MakeWheel relies on the same value.
  static constexpr float Pitch = 108;

  void MakeWheel();
  void AddCell(const char* image, int32_t index, int32_t place);

  Ref<engine::ScrollView> _wheel;
  Ref<AllianceSymbolCell> _slotTemplate;
};

REGISTER_PART(AllianceSymbolSelectView);

void AllianceSymbolSelectView::Describe(WindowDescription<Self>& part) {
  // Four pitches, 432, leave room for three whole places and half of one at either side. The mask
  // sits on the scroll itself, so the viewport can be a mere point.
  Pane wheel = part.Scroll(BIND(_wheel)).Size(4 * Pitch, 128).With<engine::Mask>();
  wheel.Part(BIND(_slotTemplate, "p_icon_banner_slot")).Hidden();
  part.Image("alliance_art/sp_alliance_banner_choice").Size(Pitch, 124).At(Edge::Middle, {0, 0});
}

/// UICenterOnChild rests on the cell before the chosen one, so its middle lies one place left of the frame.
void AllianceSymbolSelectView::MakeWheel() {
  const auto point = [](const char* name, engine::Transform& parent, float x) {
    engine::RectTransform* rect = engine::RectOf(engine::SceneObject::CreateRect(name, &parent));
    rect->SetSizeDelta({0, 0});
    rect->SetAnchoredPosition({x, 0});
    return rect;
  };
  // The viewport has to exist before the content, which is made as its child.
  _wheel->viewport = point("middle", _wheel->Place(), -Pitch);
  _wheel->content = point("p_icon_banner_content", *_wheel->viewport, 0);
  _wheel->horizontal = true;
  _wheel->vertical = false;
  // The bar is switched off before its reference is cleared, because the wheel is the way to reach
  // it here.
  _wheel->VerticalScrollbar()->Object().SetActive(false);
  _wheel->SetVerticalScrollbar({});
}

void AllianceSymbolSelectView::AddCell(const char* image, int32_t index, int32_t place) {
  engine::SceneObject& cell = engine::Instantiate(_slotTemplate->Object(), _wheel->content.Get());
  cell.SetName(std::to_string(index));
  // The copy comes from the hidden template, so it has to be switched on.
  cell.SetActive(true);
  engine::RectTransform& rect = *engine::RectOf(cell);
  rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rect.SetPivot({0.5f, 0.5f});
  // Measured from the middle of the content, thanks to the centred anchors and pivot: place 2 lies
  // at 216, place -1 at -108.
  rect.SetAnchoredPosition({static_cast<float>(place) * Pitch, 0});
  // Bind comes first, since Show draws into the bound image.
  cell.Get<AllianceSymbolCell>()->Bind();
  cell.Get<AllianceSymbolCell>()->Show(image, index);
}

// Expects one call per wheel, because MakeWheel creates a new viewport and content each time.
void AllianceSymbolSelectView::Show(std::span<const char* const> images, int32_t selectedIndex,
                                    Delegate<void(int32_t)> onChosen) {
  const auto count = static_cast<int32_t>(images.size());
  MakeWheel();
  for (int32_t index = 0; index < count; ++index) {
    // The last ones begin left of the first one, where InfiniteScroll puts them only once the wheel turns.
    const int32_t place = index > count / 2 + 1 ? index - count : index;
    AddCell(images[static_cast<size_t>(index)], index, place);
  }
  _wheel->Object().GetOrAdd<InfiniteScroll>();
  auto& centering = _wheel->Object().GetOrAdd<UICenterOnChild>();
  // The resting cell is the left neighbour of the framed one, hence the step of one. With 10
  // pictures, resting on 3 reports 4, and resting on 9 wraps round to 0. Both captures are copies,
  // as the handler outlives this call.
  centering.OnCenter = [onChosen, count](engine::SceneObject& cell) {
    onChosen((cell.Get<AllianceSymbolCell>()->SymbolIndex + 1) % count);
  };
  // An index past the end of the table falls back to the first picture.
  centering.CenterToItem(selectedIndex < count ? selectedIndex : 0);
}

class AllianceSymbolSettingMediator
    : public Window<std::optional<AllianceSymbolSettingParameter>, MembersOnly> {
 public:
  using Self = AllianceSymbolSettingMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnFlagChanged(int32_t flag);
  void OnPatternChanged(int32_t pattern);
  void OnButtonSetSymbolClicked();

  Ref<AllianceSymbol> _allianceSymbol;
  Ref<AllianceSymbolSelectView> _flags;
  Ref<AllianceSymbolSelectView> _patterns;
  Ref<engine::Button> _buttonOk;
  int32_t _flag = 0;
  // No wheel changes the shield. It is kept from the old code so that confirming does not lose it.
  int32_t _shield = 0;
  int32_t _pattern = 0;
};

REGISTER_WINDOW(AllianceSymbolSettingMediator);

void AllianceSymbolSettingMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_change_alliance_banner").Size(820, 0);
  auto [preview, wheels] = window.Columns(2, 3);
  preview.Stage().Part(BIND(_allianceSymbol, "p_alliance_symbol")).Size(180, 240).At(Edge::Middle);
  wheels.Heading("alliance_banner_flag");
  wheels.Part(BIND(_flags, "p_banner_background_table"));
  wheels.Heading("alliance_banner_pattern");
  wheels.Part(BIND(_patterns, "p_banner_foreground_table"));
  window.Foot().Button(BIND(_buttonOk, "p_btn_ok"), "id_uppercase_confirm", &Self::OnButtonSetSymbolClicked);
}

void AllianceSymbolSettingMediator::OnOpen() {
  const auto alliance = OwnAlliance();
  if (!alliance) {
    return;
  }
  // All three parts are read before a wheel is shown, so a report from one wheel is drawn together
  // with the right value of the other.
  _flag = AllianceSymbol::GetFlag(alliance->symbol_code);
  _shield = AllianceSymbol::GetShield(alliance->symbol_code);
  _pattern = AllianceSymbol::GetPattern(alliance->symbol_code);
  _allianceSymbol->SetSymbol(_flag, _pattern);
  _flags->Show(AllianceSymbolUtils::FLAG_IMAGES, _flag, Weakly<int32_t>(this, &Self::OnFlagChanged));
  _patterns->Show(AllianceSymbolUtils::PATTERN_IMAGES, _pattern,
                  Weakly<int32_t>(this, &Self::OnPatternChanged));
}

void AllianceSymbolSettingMediator::OnFlagChanged(int32_t flag) {
  _flag = flag;
  _allianceSymbol->SetSymbol(_flag, _pattern);
}

void AllianceSymbolSettingMediator::OnPatternChanged(int32_t pattern) {
  _pattern = pattern;
  _allianceSymbol->SetSymbol(_flag, _pattern);
}

// Saves nothing itself: the new code goes to the callback that came with the window's parameter,
// and then the window closes.
void AllianceSymbolSettingMediator::OnButtonSetSymbolClicked() {
  Given().OnAllianceSymbolSet(AllianceSymbol::GetSymbol(_flag, _shield, _pattern));
  CloseSelf();
}
