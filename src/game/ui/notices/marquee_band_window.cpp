// MarqueeHorizontalUIMediator: the marquee that runs from right to left. It takes the module's texts one
// after the other and closes itself when none is left.
#include "engine/animation/tween.h"
#include "framework/ui/notice.h"
#include "game/base/module_refer.h"
#include "game/ui/kit.h"
#include "game/ui/marquee_module.h"

constexpr float PlaceOnMainScreen = 148;  // from above, below its buttons
constexpr float Height = 28;              // of the margin below the lowest buttons of windows

/// One text on its way over the band.
class MarqueeHorizontalSlotComponent : public BaseComponent {
 public:
  using Self = MarqueeHorizontalSlotComponent;
  static void Describe(WindowDescription<Self>& part);

  Delegate<void(MarqueeHorizontalSlotComponent&)> complateCallBack;
  Delegate<void()> startNext;  // there is room for the next text behind this one

  /// Sends a text over the band behind another one of that width, or 0. Gives its own width.
  float SetContent(const std::string& text, float widthBefore);
  void OnDisable() override { _move.Stop(); }

 private:
  static constexpr float duration = 14;

  Ref<engine::Text> content;
  engine::Tween _move;
};

class MarqueeHorizontalUIMediator : public Window<>, public INotice {
 public:
  using Self = MarqueeHorizontalUIMediator;
  static void Describe(WindowDescription<Self>& window);
  bool IsRespondZBlock() override { return false; }

 private:
  void OnOpen() override;
  void Update();
  void MakeWay();
  MarqueeHorizontalSlotComponent& GetItem();

  Ref<engine::RectTransform> _band;
  Ref<MarqueeHorizontalSlotComponent> _template;
  Ref<engine::RectTransform> child_root;
  std::deque<Ref<MarqueeHorizontalSlotComponent>> pool;
  Ref<MarqueeHorizontalSlotComponent> transit_item;  // the next text waits for it
  int32_t run_count = 0;
  float _lastWidth = 0;  // of the text that has started last
};

REGISTER_PART(MarqueeHorizontalSlotComponent);
REGISTER_WINDOW(MarqueeHorizontalUIMediator);

void MarqueeHorizontalSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Size(600, Height).Light().Small();
  part.Text(BIND(content, "p_text_content")).Fit();
}

float MarqueeHorizontalSlotComponent::SetContent(const std::string& text, float widthBefore) {
  content->SetText(text);
  engine::RectTransform& place = *engine::RectOf(Object());
  const float width = content->PreferredWidth();
  const float room = engine::RectOf(place.Parent()->Object())->Size().x;
  place.SetPivot({0, 0.5f});
  place.SetSize({width, place.Size().y});
  place.SetLocalPosition({0, 0, 0});
  Object().SetActive(true);

  _move = engine::TweenLocalPosition(place, {-width - room, 0, 0}, duration);
  _move.SetEase(engine::Ease::Linear);
  if (widthBefore > 0) {  // a longer text is faster, but doesn't run into the one before it
    const float ahead = duration * room / (widthBefore + room);
    _move.SetDelay(std::max(0.0f, ahead - duration * room / (width + room)));
  }
  _move.OnStep([this, width, &place] {
    if (startNext && std::abs(place.LocalPosition().x) >= width) {
      std::exchange(startNext, {})();
    }
  });
  _move.OnComplete([this] { std::exchange(complateCallBack, {})(*this); });
  return width;
}

void MarqueeHorizontalUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(2001).Plain().Sample([] {
    ModuleRefer::MarqueeModule().HorizontalQueue.push_back(
        "The realm will be closed for ten minutes at noon.");
    return NoParameter();
  });
  Pane band =
      window.Row(BIND(_band)).On("sp_panel_dark").Size(640, Height).At(Edge::Top, {0, PlaceOnMainScreen});
  band.Image("sp_icon_sound_on").Size(22, 22);
  band.Slot(BIND(child_root, "p_band")).Share(1).Size(0, Height).With<engine::Mask>();
  window.Part(BIND(_template, "p_item")).Hidden();
}

void MarqueeHorizontalUIMediator::OnOpen() {
  child_root->SetPivot({1, 0.5f});  // texts start at its right end
  Listen().EveryFrame(&Self::Update);
}

/// Below an open window, whose title would lie behind the band.
void MarqueeHorizontalUIMediator::MakeWay() {
  const bool isWindowOpen =
      UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
  const float height = _band->Size().y;
  const float pivot = _band->Pivot().y;
  const engine::Vector2 edge(0.5f, isWindowOpen ? 0.f : 1.f);
  _band->SetAnchors(edge, edge);
  _band->SetAnchoredPosition({0, isWindowOpen ? height * pivot : -PlaceOnMainScreen - height * (1 - pivot)});
}

void MarqueeHorizontalUIMediator::Update() {
  MakeWay();
  auto& queue = ModuleRefer::MarqueeModule().HorizontalQueue;
  if (queue.empty()) {
    if (run_count < 1) {
      CloseSelf();
    }
  } else if (!transit_item) {
    MarqueeHorizontalSlotComponent& item = GetItem();
    transit_item = &item;
    const float widthBefore = run_count > 0 ? _lastWidth : 0;
    ++run_count;
    const std::string text = std::move(queue.front());
    queue.pop_front();
    _lastWidth = item.SetContent(text, widthBefore);
  }
}

MarqueeHorizontalSlotComponent& MarqueeHorizontalUIMediator::GetItem() {
  Ref<MarqueeHorizontalSlotComponent> item;
  if (pool.empty()) {
    item = engine::Instantiate(_template->Object(), child_root.Get()).Get<MarqueeHorizontalSlotComponent>();
  } else {
    item = pool.front();
    pool.pop_front();
  }
  item->Object().SetActive(false);
  item->Bind();
  item->startNext = [this] { transit_item = nullptr; };
  item->complateCallBack = [this](MarqueeHorizontalSlotComponent& done) {
    done.Object().SetActive(false);
    pool.emplace_back(&done);
    --run_count;
  };
  return *item;
}
