// UnsentLines: the player's lines on their way. Those that were lost with the connection go out once more when
// it is back, also if the game had to restart meanwhile.
#pragma once

#include <functional>
#include <list>
#include <memory>

#include "base/delegate.h"
#include "engine/scene/routine.h"
#include "game/features/chat/chat_message.h"

class UnsentLines {
 public:
  using Line = ChatHelper::ChatPacket;
  /// Shows a line and sends it. The delegate hears whether it has arrived.
  using Transmit = std::function<void(const Line&, Delegate<void(bool)>)>;
  enum class Chats { OfGroups, OfPlayers };

  UnsentLines(Managed* module, Chats chats, Transmit transmit)
      : _module(module), _chats(chats), _transmit(std::move(transmit)) {}
  UnsentLines(const UnsentLines&) = delete;
  UnsentLines& operator=(const UnsentLines&) = delete;
  ~UnsentLines() { Stop(); }

  void Send(const Line& line);
  /// Takes over what was under way when the game restarted.
  void GoOn();
  /// Leaves the lines to the next module.
  void Stop();

 private:
  struct Entry {
    Chats chats;
    Line line;
    int tries = 0;
    bool isLost = false;
  };
  using Entries = std::list<std::shared_ptr<Entry>>;

  /// Those of every player who has been here since the program began.
  static Entries& All();
  void Try(const std::shared_ptr<Entry>& entry);
  void OnLost(Entry& entry);
  engine::Routine SendOnceConnected();

  Managed* const _module;
  const Chats _chats;
  const Transmit _transmit;
  engine::RoutineId _wait = 0;
};
