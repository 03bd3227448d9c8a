// Texts that run over the screen.
#include "game/ui/marquee_ui_mediator.h"

#include <cmath>

#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "util/ui/brim_gui_utils.h"

// Runs announcements from MarqueeModule's queues in two ways. In the vertical window a line enters
// at the lowest slot and each slot hands its old line to the one above, until the line fades out
// and returns to a pool. The horizontal window slides texts to the left and starts the next once
// the last has moved by its own width. Both take their work from the queue in OnFrame and close
// themselves when nothing is left to show.
REGISTER_PART(MarqueeSlotComponent);
REGISTER_WINDOW(MarqueeUIMediator);
REGISTER_PART(MarqueeHorizontalSlotComponent);
REGISTER_WINDOW(MarqueeHorizontalUIMediator);

void MarqueeSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(800, 36);
}

// Puts a line into this slot and pushes the line it held on to Next. With two display slots, a
// line C that comes to the entry goes to the lower one, whose line B goes to the upper one, whose
// line A goes to the exit. An empty slot ends the chain, because a null text returns at once.
void MarqueeSlotComponent::SetContentAnimaiton(Ref<engine::Text> text, float seconds) {
  if (!text) {
    return;
  }
  // The entry slot keeps nothing; it only places the line where its way up begins.
  if (property == Property::Entry) {
    text->Place().SetLocalPosition(Place().LocalPosition());
    if (Next) {
      Next->SetContentAnimaiton(text, seconds);
    }
    return;
  }
  if (property == Property::Display) {
    if (Next) {
      // The old line takes its remaining time along, so moving up doesn't prolong its stay: after
      // 1 of 3 seconds it moves on with 2. This has to happen before left_duration is overwritten
      // for the new line.
      Next->SetContentAnimaiton(content, left_duration > 0 ? left_duration : seconds);
    }
    left_duration = seconds;
    // 0 means no time limit; OnFrame then leaves the line alone.
    real_duration_time = seconds > 0 ? engine::Time::Now() + seconds : 0;
  }
  content = text;
  engine::Tween move = engine::TweenLocalPosition(text->Place(), Place().LocalPosition(), MoveTime);
  if (property == Property::Exit) {
    // The fade takes 80% of the move, so the line is invisible before it arrives.
    engine::TweenAlpha(*text, 0, MoveTime * 0.8f);
    move.OnComplete([self = Ref<MarqueeSlotComponent>(this), text] {
      if (self && self->content == text) {
        self->Retire();
      }
    });
  }
}

// Empties the slot first and then gives the line away, so the callback finds the slot free.
// Without a callback the text object is destroyed here.
void MarqueeSlotComponent::Retire() {
  const Ref<engine::Text> line = std::exchange(content, {});
  left_duration = real_duration_time = 0;
  if (OnDestroyContent) {
    OnDestroyContent(line);
  } else if (line) {
    engine::Destroy(Ref<engine::SceneObject>(&line->Object()));
  }
}

void MarqueeSlotComponent::OnFrame() {
  if (real_duration_time > 0) {
    // Kept up to date each frame, because SetContentAnimaiton passes this value on when the line
    // moves up.
    left_duration = real_duration_time - engine::Time::Now();
    if (left_duration <= 0) {
      Retire();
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
  max = std::dynamic_pointer_cast<Parameter>(parameter)->max_count;
  start_time = 0;
  slot_list.clear();
  const float height = engine::RectOf(slotTemplate->Object())->Size().y;
  // With max 2 this makes four slots: 0 is the exit, 1 and 2 display, 3 is the entry. Each lies
  // one height below the one before and points up to it through Next.
  for (int32_t i = 0; i < max + 2; ++i) {
    engine::SceneObject& object = engine::Instantiate(slotTemplate->Object(), root.Get());
    engine::RectOf(object)->SetAnchoredPosition({0, -height * static_cast<float>(i)});
    object.SetActive(true);
    auto* slot = object.Get<MarqueeSlotComponent>();
    slot->property = i == 0     ? MarqueeSlotComponent::Property::Exit
                     : i <= max ? MarqueeSlotComponent::Property::Display
                                : MarqueeSlotComponent::Property::Entry;
    slot->Next = slot_list.empty() ? Ref<MarqueeSlotComponent>() : slot_list.back();
    slot->OnDestroyContent = [this](Ref<engine::Text> line) { RetireLine(line); };
    slot_list.emplace_back(slot);
  }
  defualt_slot = slot_list.back();
}

void MarqueeUIMediator::OnFrame() {
  UIMediator::OnFrame();
  if (slot_list.empty()) {
    return;
  }
  // 0 means that no wait is running. When a wait ends, either one line is taken from the queue or
  // the window checks whether it can close, so lines enter at least wait_time apart.
  if (start_time == 0) {
    start_time = engine::Time::Now();
  }
  if (engine::Time::Now() - start_time < wait_time) {
    return;
  }
  start_time = 0;
  auto& queue = ModuleRefer::MarqueeModule().VerticalQueue;
  if (!queue.empty()) {
    const MarqueeModule::MarqueeVerticalData data = queue.front();
    queue.pop_front();
    defualt_slot->SetContentAnimaiton(MakeLine(data), duration);
    return;
  }
  // Only display slots count; a line that is fading in the exit slot doesn't keep the window open.
  const bool isEmpty = std::none_of(slot_list.begin(), slot_list.end(), [](const auto& slot) {
    return slot->property == MarqueeSlotComponent::Property::Display && slot->HasContent();
  });
  if (isEmpty) {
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
  // A pooled line was faded to alpha 0, so its opacity has to be restored.
  line->SetColor(data.color.WithAlpha(1));
  line->SetText(data.content);
  line->Object().SetActive(true);
  return line;
}

void MarqueeUIMediator::RetireLine(Ref<engine::Text> line) {
  if (!line) {
    return;
  }
  // The line joins the pool only after the fade, so MakeLine can't reuse it while it is still
  // visible.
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
  BrimGUIUtils::DestroyAllChild(*root);
}

void MarqueeHorizontalSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(rect), "p_rect");
  part.Bind(FIELD(content), "p_text_content").In("p_rect");
}

// Moves the item left by its own width plus that of its parent. A text 300 wide in a band of 800
// travels 1100: startNext fires once 300 is reached, complateCallBack at the end. The time is the
// same for any length, so longer texts move faster.
void MarqueeHorizontalSlotComponent::SetContent(const std::string& text) {
  content->SetText(text);
  engine::RectTransform& place = *engine::RectOf(Object());
  const float width = content->PreferredWidth();
  place.SetSize({width, place.Size().y});
  const float room = engine::RectOf(place.Parent()->Object())->Size().x;
  place.SetLocalPosition({0, 0, 0});
  Object().SetActive(true);

  _move = engine::TweenLocalPosition(place, {-width - room, 0, 0}, duration);
  _move.SetEase(engine::Ease::Linear);
  _move.OnStep([this, width, &place] {
    if (startNext && std::abs(place.LocalPosition().x) >= width) {
      // Emptied as it fires, since every later step is past the width too.
      std::exchange(startNext, {})();
    }
  });
  _move.OnComplete([this] {
    if (complateCallBack) {
      std::exchange(complateCallBack, {})(*this);
    }
  });
}

void MarqueeHorizontalUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(2001).Plain();
  window.Bind(FIELD(child_root), "p_band");
  window.Bind(FIELD(_template), "p_item").Hidden();
  window.Sample([]() -> std::shared_ptr<UIParameter> {
    ModuleRefer::MarqueeModule().HorizontalQueue.push_back(
        "The realm will be closed for ten minutes at noon.");
    return nullptr;
  });
}

void MarqueeHorizontalUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  run_count = 0;
}

void MarqueeHorizontalUIMediator::OnFrame() {
  UIMediator::OnFrame();
  auto& queue = ModuleRefer::MarqueeModule().HorizontalQueue;
  if (queue.empty()) {
    // run_count is the number of texts still on their way, so an empty queue alone doesn't close
    // the window.
    if (run_count < 1) {
      CloseSelf();
    }
  } else if (!transit_item) {
    // transit_item is the item that hasn't yet moved by its own width; while it is set, no other
    // text starts.
    MarqueeHorizontalSlotComponent& item = GetItem();
    transit_item = &item;
    ++run_count;
    const std::string text = std::move(queue.front());
    queue.pop_front();
    item.SetContent(text);
  }
}

MarqueeHorizontalSlotComponent& MarqueeHorizontalUIMediator::GetItem() {
  Ref<MarqueeHorizontalSlotComponent> item;
  if (pool.empty()) {
    item = engine::Instantiate(_template->Object(), child_root.Get()).Get<MarqueeHorizontalSlotComponent>();
  } else {
    item = pool.front();
    pool.pop_front();
    item->Place().SetParent(child_root.Get(), false);
  }
  item->Object().SetActive(false);
  item->Bind();
  // Both callbacks are emptied when they fire, so a reused item needs them set again.
  item->startNext = [this] { transit_item = nullptr; };
  item->complateCallBack = [this](MarqueeHorizontalSlotComponent& done) {
    done.Object().SetActive(false);
    done.Place().SetParent(&Place(), false);
    pool.emplace_back(&done);
    --run_count;
  };
  return *item;
}

void MarqueeHorizontalUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  BrimGUIUtils::DestroyAllChild(*child_root);
  // Finished items were moved from the band to the window itself, so clearing the band doesn't
  // reach them.
  for (const auto& item : pool) {
    if (item) {
      engine::Destroy(Ref<engine::SceneObject>(&item->Object()));
    }
  }
  pool.clear();
  transit_item = nullptr;
}
