// Lines that rise and fade.
#include "game/ui/notices/marquee_ui_mediator.h"

#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/ui/required_data.h"
#include "util/ui/brim_gui_utils.h"

// Lets queued lines climb through a column of slots. OnOpen builds the column from the exit at the
// top to the entry at the bottom, each slot linked by Next to the one above. OnFrame regularly
// hands one line to the entry, and each display slot that receives a line first passes its old one
// up. Lines that expire or reach the exit go to RetireLine, which fades them and keeps them in the
// pool for MakeLine.
REGISTER_PART(MarqueeSlotComponent);
REGISTER_WINDOW(MarqueeUIMediator);

void MarqueeSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(800, 36);
}

void MarqueeSlotComponent::SetContentAnimaiton(Ref<engine::Text> text, float seconds) {
  // An empty slot passes on an empty text, and the push ends here: the slots above it keep their
  // lines.
  if (!text) {
    return;
  }
  if (property == Property::Entry) {
    // The entry keeps nothing. It only sets the starting point from which the slot above draws the
    // line up.
    text->Place().SetLocalPosition(Place().LocalPosition());
    if (Next) {
      Next->SetContentAnimaiton(text, seconds);
    }
    return;
  }
  engine::Tween move = engine::TweenLocalPosition(text->Place(), Place().LocalPosition(), MoveTime);
  if (property == Property::Exit) {
    // The fade takes 0.4 of the move's 0.5 seconds, so the line is invisible before it is retired.
    engine::TweenAlpha(*text, 0, MoveTime * 0.8f);
    move.OnComplete([self = Ref<MarqueeSlotComponent>(this), text] {
      if (self) {
        self->Retire(text);
      }
    });
    return;
  }
  if (Next) {
    // The old line must go up before content is overwritten, and it keeps its remaining time: one
    // shown for 2 seconds and pushed after 0.5 arrives above with about 1.5.
    Next->SetContentAnimaiton(content, left_duration > 0 ? left_duration : seconds);
  }
  content = text;
  left_duration = seconds;
  real_duration_time = seconds > 0 ? engine::Time::Now() + seconds : 0;
}

// With OnDestroyContent set, as AddSlot does, the line goes to the window for reuse; without it
// the slot destroys the line.
void MarqueeSlotComponent::Retire(Ref<engine::Text> line) const {
  if (OnDestroyContent) {
    OnDestroyContent(line);
  } else if (line) {
    engine::Destroy(Ref<engine::SceneObject>(&line->Object()));
  }
}

void MarqueeSlotComponent::OnFrame() {
  if (real_duration_time > 0) {
    left_duration = real_duration_time - engine::Time::Now();
    if (left_duration <= 0) {
      left_duration = real_duration_time = 0;
      // The slot is empty from here on, so HasContent doesn't count a line that is merely fading.
      Retire(std::exchange(content, {}));
    }
  }
}

void MarqueeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(2000).Plain();
  window.Bind(FIELD(mask), "p_mask");
  window.Bind(FIELD(root), "p_root").In("p_mask");
  window.Bind(FIELD(_template), "p_text_line").In("p_mask").Hidden();
  window.Bind(FIELD(slotTemplate), "p_slot").In("p_mask").Hidden();
  window.Sample([] {
    for (const char* text : {"Set bonus: attack +5%", "Set bonus: load +10%", "Set bonus lost: speed"}) {
      ModuleRefer::MarqueeModule().VerticalQueue.push_back({text, {1, 0.9f, 0.4f}});
    }
    return std::make_shared<Parameter>();
  });
}

void MarqueeUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  max = Required<Parameter>(parameter).max_count;
  start_time = 0;
  // The order matters, because AddSlot links and places each slot by those already there. With
  // max_count 2 and slots 36 high, the exit lies at 0, the displays at -36 and -72, the entry at
  // -108.
  AddSlot(MarqueeSlotComponent::Property::Exit);
  for (int32_t i = 0; i < max; ++i) {
    AddSlot(MarqueeSlotComponent::Property::Display);
  }
  AddSlot(MarqueeSlotComponent::Property::Entry);
  defualt_slot = slot_list.back();
}

void MarqueeUIMediator::AddSlot(MarqueeSlotComponent::Property property) {
  engine::SceneObject& object = engine::Instantiate(slotTemplate->Object(), root.Get());
  engine::RectTransform& rect = *engine::RectOf(object);
  rect.SetAnchoredPosition({0, -rect.Size().y * static_cast<float>(slot_list.size())});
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

void MarqueeUIMediator::OnFrame() {
  UIMediator::OnFrame();
  // OnClose empties the list, so a later frame finds no slot to feed.
  if (slot_list.empty()) {
    return;
  }
  if (start_time == 0) {
    start_time = engine::Time::Now();
  }
  if (engine::Time::Now() - start_time < wait_time) {
    return;
  }
  // Zero starts a new wait on the next frame. Lines thus come at least half a second apart, and
  // the first waits as long after opening.
  start_time = 0;
  auto& queue = ModuleRefer::MarqueeModule().VerticalQueue;
  if (!queue.empty()) {
    const MarqueeModule::MarqueeVerticalData data = queue.front();
    queue.pop_front();
    defualt_slot->SetContentAnimaiton(MakeLine(data), duration);
  } else if (!IsShowingLines()) {
    CloseSelf();
  }
}

Ref<engine::Text> MarqueeUIMediator::MakeLine(const MarqueeModule::MarqueeVerticalData& data) {
  Ref<engine::Text> line;
  if (pool.empty()) {
    line = engine::Instantiate(_template->Object(), root.Get()).Get<engine::Text>();
  } else {
    line = pool.front();
    pool.pop_front();
  }
  // A line from the pool has been faded to nothing, so its opacity must be restored.
  line->SetColor(data.color.WithAlpha(1));
  line->SetText(data.content);
  line->Object().SetActive(true);
  return line;
}

void MarqueeUIMediator::RetireLine(Ref<engine::Text> line) {
  if (!line) {
    return;
  }
  // The line enters the pool only after its fade, or MakeLine could take it while it is still
  // being faded.
  engine::TweenAlpha(*line, 0, 0.3f).OnComplete([self = Ref<MarqueeUIMediator>(this), line] {
    line->SetText("");
    line->Object().SetActive(false);
    if (self) {
      self->pool.push_back(line);
    }
  });
}

void MarqueeUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  slot_list.clear();
  pool.clear();
  // Slots and lines, pooled ones included, were created under root, so this destroys them all.
  BrimGUIUtils::DestroyAllChild(*root);
}
