// IdleQueue: something of the player's that can be kept busy, such as a builder or a march: what it does now, and what
// its button leads to.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/transform.h"

class IJob;

struct IdleQueueState {
  struct Progress {
    std::string target;
    float done = 0;  // 0..1
    std::string timeLeft;

    static Progress Of(const IJob& job);
  };

  // "Orange" asks the player to do something, "green" has something ready for him.
  IdleQueueState& Orange(const std::string& text);
  IdleQueueState& Green(const std::string& text, bool isTicked = true);

  std::string title;
  std::string status;  // coloured; shown without progress
  bool isTicked = false;
  std::optional<Progress> progress;
  /// Gets the button, which a request may lock. Without this there is no button.
  std::function<void(const Ref<engine::RectTransform>& button)> go;
  const char* goLabel = "id_uppercase_go_to";
  bool isShown = true;
};

struct IdleQueue {
  const char* subType;
  std::function<IdleQueueState()> Read;
};

/// Queues of one type, which share a card.
struct IdleQueueGroup {
  const char* type;
  const char* title;
  const char* icon;
  std::vector<IdleQueue> queues;

  static const std::vector<IdleQueueGroup>& All();
};
