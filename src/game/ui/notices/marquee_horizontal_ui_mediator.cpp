// Texts that run over a band.
#include "game/ui/notices/marquee_horizontal_ui_mediator.h"

#include <cmath>

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/ui/marquee_module.h"
#include "util/ui/brim_gui_utils.h"

// Sends the texts of HorizontalQueue over a band, each in a slot component of its own. OnFrame
// starts a text when no transit_item blocks the way. While a text moves, its slot first calls
// startNext, which clears transit_item, and at the end complateCallBack, which puts the slot into
// the pool and lowers run_count. The window closes when the queue is empty and run_count is back
// at zero.
REGISTER_PART(MarqueeHorizontalSlotComponent);
REGISTER_WINDOW(MarqueeHorizontalUIMediator);

void MarqueeHorizontalSlotComponent::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(rect), "p_rect");
  part.Bind(FIELD(content), "p_text_content").In("p_rect");
}

void MarqueeHorizontalSlotComponent::SetContent(const std::string& text) {
  content->SetText(text);
  engine::RectTransform& place = *engine::RectOf(Object());
  const float width = content->PreferredWidth();
  place.SetSize({width, place.Size().y});
  const float room = engine::RectOf(place.Parent()->Object())->Size().x;
  place.SetLocalPosition({0, 0, 0});
  Object().SetActive(true);

  // The way is the text's width plus the band's, always in 14 seconds. A text of 200 on a band of
  // 500 moves 700, which is 50 a second, so startNext comes after 4 seconds.
  _move = engine::TweenLocalPosition(place, {-width - room, 0, 0}, duration);
  _move.SetEase(engine::Ease::Linear);
  _move.OnStep([this, width, &place] {
    if (startNext && std::abs(place.LocalPosition().x) >= width) {
      // The condition stays true for the rest of the way; emptying startNext makes it fire once
      // per run.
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
  // Texts cut off by an earlier close may not have counted themselves down, and a leftover count
  // would keep the window open.
  run_count = 0;
}

void MarqueeHorizontalUIMediator::OnFrame() {
  UIMediator::OnFrame();
  auto& queue = ModuleRefer::MarqueeModule().HorizontalQueue;
  if (queue.empty()) {
    // Texts still under way need the window even when no other is queued.
    if (run_count < 1) {
      CloseSelf();
    }
  } else if (!transit_item) {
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
    // Finished items are parked under the window itself, so a reused one has to return to the
    // band.
    item->Place().SetParent(child_root.Get(), false);
  }
  // Hidden until SetContent has put it back at the start; otherwise a reused item could show where
  // its last run ended.
  item->Object().SetActive(false);
  item->Bind();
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
  // This reaches only the items on the band. Those in the pool hang on the window and are
  // destroyed one by one below.
  BrimGUIUtils::DestroyAllChild(*child_root);
  for (const auto& item : pool) {
    if (item) {
      engine::Destroy(Ref<engine::SceneObject>(&item->Object()));
    }
  }
  pool.clear();
  transit_item = nullptr;
}
