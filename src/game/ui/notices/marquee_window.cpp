// MarqueeUIMediator: the marquee of rising lines. It takes what the module has queued and closes itself when
// nothing is left.
#include "engine/animation/tween.h"
#include "engine/time.h"
#include "framework/ui/notice.h"
#include "game/base/module_refer.h"
#include "game/ui/kit.h"
#include "game/ui/marquee_module.h"

namespace {

/// A line is a text on a plate; the object that holds both moves.
engine::Transform& PlaceOfLine(const engine::Text& text) {
  return *text.Place().Parent();
}

engine::Image& PlateOfLine(const engine::Text& text) {
  return *PlaceOfLine(text).Object().GetInChildren<engine::Image>(true);
}

// Only the text's tween is returned, so a caller's OnComplete hangs on that one. The plate fades
// for the same time and needs no callback.
engine::Tween FadeLineOut(engine::Text& text, float seconds) {
  engine::TweenAlpha(PlateOfLine(text), 0, seconds);
  return engine::TweenAlpha(text, 0, seconds);
}

}  // namespace

/// A place in the stack of rising lines. A new line pushes the older ones up, one place each.
class MarqueeSlotComponent : public engine::Component {
 public:
  // Exit is the top slot, where lines pushed out fade; Entry is the bottom one, which only passes
  // lines on; a Display slot holds one line.
  enum class Property { Exit = 1, Display = -1, Entry = 0 };

  Property property = Property::Display;
  Ref<MarqueeSlotComponent> Next;  // the place above
  // Takes lines that have expired or left at the top. It is called without a check, so it must be
  // set before the slot gets a line, as AddSlot does.
  Delegate<void(Ref<engine::Text>)> OnDestroyContent;

  /// Shows a line here for some seconds; 0 is without end.
  void SetContentAnimaiton(Ref<engine::Text> text, float seconds);
  bool HasContent() const { return static_cast<bool>(content); }

  void OnFrame() override;

 private:
  static constexpr float MoveTime = 0.5f;

  // Brought up to date on each frame while a timed line is shown, so that a push can hand on the
  // time that remains.
  float left_duration = 0;
  float real_duration_time = 0;  // when the line goes; 0 for never
  Ref<engine::Text> content;
};

// Owns the chain of slots and the pool of lines. OnOpen builds the chain, Update feeds it from
// VerticalQueue, and a line that has left it comes back through RetireLine to be used again by
// MakeLine.
class MarqueeUIMediator : public Window<MarqueeParameter>, public INotice {
 public:
  using Self = MarqueeUIMediator;
  static void Describe(WindowDescription<Self>& window);
  bool IsRespondZBlock() override { return false; }

 private:
  void OnOpen(const MarqueeParameter& given) override;
  void AddSlot(MarqueeSlotComponent::Property property);
  void Update();
  bool IsShowingLines() const;
  Ref<engine::Text> MakeLine(const MarqueeModule::MarqueeVerticalData& data);
  void RetireLine(Ref<engine::Text> line);

  static constexpr float wait_time = 0.5f;  // between two lines
  static constexpr float duration = 2;      // of a line
  static constexpr float Margin = 20;       // beside a line's text

  Ref<engine::RectTransform> root;
  // The hidden pattern of a line, plate and text together, which MakeLine copies when the pool is
  // empty.
  Ref<engine::SceneObject> _template;
  Ref<MarqueeSlotComponent> slotTemplate;
  // Lines that have faded and are hidden. They are kept by their text, from which PlaceOfLine and
  // PlateOfLine find the rest.
  std::deque<Ref<engine::Text>> pool;
  std::vector<Ref<MarqueeSlotComponent>> slot_list;  // lines enter at the last one
  // When the current wait began; 0 if the next Update is to begin one.
  float start_time = 0;
};

REGISTER_WINDOW(MarqueeUIMediator);

void MarqueeSlotComponent::SetContentAnimaiton(Ref<engine::Text> text, float seconds) {
  // Reached with an empty text when the slot below had no line, which ends the push there.
  if (!text) {
    return;
  }
  if (property == Property::Entry) {
    // The line is put at the entry's place without a tween, so that its first visible move starts
    // from the bottom.
    PlaceOfLine(*text).SetLocalPosition(Place().LocalPosition());
    if (Next) {
      Next->SetContentAnimaiton(text, seconds);
    }
    return;
  }
  engine::Tween move = engine::TweenLocalPosition(PlaceOfLine(*text), Place().LocalPosition(), MoveTime);
  if (property == Property::Exit) {
    FadeLineOut(*text, MoveTime * 0.8f);
    // The callback uses the slot half a second later, when it may be gone with the window; hence
    // it is tied to it by Weakly.
    move.OnComplete(Weakly(this, [this, text] { OnDestroyContent(text); }));
    return;
  }
  if (Next) {
    // Runs before content is replaced, or the older line would be lost to the chain. A line with
    // 1.2 seconds left takes these along instead of starting afresh.
    Next->SetContentAnimaiton(content, left_duration > 0 ? left_duration : seconds);
  }
  content = text;
  left_duration = seconds;
  // Kept as a point in time, so the length of single frames doesn't matter; 0 switches the check
  // in OnFrame off.
  real_duration_time = seconds > 0 ? engine::Time::Now() + seconds : 0;
}

void MarqueeSlotComponent::OnFrame() {
  if (real_duration_time > 0) {
    left_duration = real_duration_time - engine::Time::Now();
    if (left_duration <= 0) {
      // Clearing both ends the countdown, so a line is handed over once.
      left_duration = real_duration_time = 0;
      OnDestroyContent(std::exchange(content, {}));
    }
  }
}

void MarqueeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(2000).Plain().Sample([] {
    for (const char* text : {"Set bonus: attack +5%", "Set bonus: load +10%", "Set bonus lost: speed"}) {
      ModuleRefer::MarqueeModule().VerticalQueue.push_back({text, {1, 0.9f, 0.4f}});
    }
    return MarqueeParameter();
  });
  // The mask is 180 high, room for five slots of 36, and root has the same size, so slots can be
  // placed from its middle.
  Pane lines = window.Stack().Size(900, 180).At(Edge::Top, {0, 150}).With<engine::Mask>();
  lines.Slot(BIND(root, "p_root")).Size(900, 180);
  lines.Slot(BIND(slotTemplate, "p_slot")).Size(900, 36).Hidden();
  Pane line = lines.Stack(BIND(_template)).Size(900, 36).Hidden();
  line.Cover({}, "sp_hud_bar");
  line.Text("").Name("p_text_line").Bold().Centered();
}

void MarqueeUIMediator::OnOpen(const MarqueeParameter& given) {
  // Exit first and entry last: AddSlot takes the slot added before as the one above, and Update
  // feeds the last of the list.
  AddSlot(MarqueeSlotComponent::Property::Exit);
  for (int32_t i = 0; i < given.max_count; ++i) {
    AddSlot(MarqueeSlotComponent::Property::Display);
  }
  AddSlot(MarqueeSlotComponent::Property::Entry);
  Listen().EveryFrame(&Self::Update);
}

void MarqueeUIMediator::AddSlot(MarqueeSlotComponent::Property property) {
  engine::SceneObject& object = engine::Instantiate(slotTemplate->Object(), root.Get());
  engine::RectTransform& rect = *engine::RectOf(object);
  // Centres the column on the anchor. With max_count 2 the four slots get 1.5, 0.5, -0.5 and -1.5,
  // which at a height of 36 means 54, 18, -18 and -54.
  const float above = static_cast<float>(Given().max_count + 1) / 2 - static_cast<float>(slot_list.size());
  rect.SetAnchoredPosition({0, above * rect.Size().y});
  object.SetActive(true);
  auto* slot = object.Get<MarqueeSlotComponent>();
  slot->property = property;
  slot->Next = slot_list.empty() ? Ref<MarqueeSlotComponent>() : slot_list.back();
  slot->OnDestroyContent = To<&Self::RetireLine>(this);
  slot_list.emplace_back(slot);
}

bool MarqueeUIMediator::IsShowingLines() const {
  return std::ranges::any_of(slot_list, [](const auto& slot) { return slot->HasContent(); });
}

void MarqueeUIMediator::Update() {
  if (start_time == 0) {
    start_time = engine::Time::Now();
  }
  if (engine::Time::Now() - start_time < wait_time) {
    return;
  }
  // Reset even if nothing is queued, so both a new line and the decision to close wait for at
  // least another half second.
  start_time = 0;
  auto& queue = ModuleRefer::MarqueeModule().VerticalQueue;
  if (!queue.empty()) {
    // Copied, because pop_front destroys the entry that front() refers to.
    const MarqueeModule::MarqueeVerticalData data = queue.front();
    queue.pop_front();
    slot_list.back()->SetContentAnimaiton(MakeLine(data), duration);
  } else if (!IsShowingLines()) {
    CloseSelf();
  }
}

Ref<engine::Text> MarqueeUIMediator::MakeLine(const MarqueeModule::MarqueeVerticalData& data) {
  Ref<engine::Text> line;
  if (pool.empty()) {
    line = engine::Instantiate(*_template, root.Get()).GetInChildren<engine::Text>(true);
  } else {
    line = pool.front();
    pool.pop_front();
  }
  line->SetColor(data.color.WithAlpha(1));
  line->SetText(data.content);
  // FadeLineOut has taken the opacity of the plate as well as that of the text, so both are
  // restored for a reused line.
  PlateOfLine(*line).SetColor({1, 1, 1, 1});
  engine::RectTransform& place = *engine::RectOf(PlaceOfLine(*line).Object());
  // A text 300 wide gives 300 + 2 * 20 = 340. It is set for each line, since a reused one still
  // has the width of its last text.
  place.SetSizeDelta({line->PreferredWidth() + 2 * Margin, place.Size().y});
  place.Object().SetActive(true);
  return line;
}

void MarqueeUIMediator::RetireLine(Ref<engine::Text> line) {
  if (line) {
    // Hiding and pooling wait for the end of the fade, so a line isn't given out again while it is
    // still disappearing.
    FadeLineOut(*line, 0.3f).OnComplete(Weakly(this, [this, line] {
      line->SetText("");
      PlaceOfLine(*line).Object().SetActive(false);
      pool.push_back(line);
    }));
  }
}
