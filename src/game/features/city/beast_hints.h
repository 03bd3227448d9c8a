// BeastHints: what the player could do for his beasts. He is told of each thing once.
#pragma once

struct BeastHint {
  const char* key;  // the preference that remembers that the player has followed it
  const char* icon;
  const char* window;

  void Follow() const;
};

struct BeastHints {
  bool canAnyUnlock = false;
  bool canAnyEquip = false;
  bool canAnyUpgradeRank = false;
  bool canAnyUpgradeStar = false;
  bool hasAnyCanJoinSquad = false;

  static BeastHints Now();
  /// The most important one that the player hasn't followed yet; null when none is left.
  const BeastHint* Next() const;
};
