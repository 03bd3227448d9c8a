// ShowsNeeds: what tells the player what the green button beside it takes from him.
#pragma once

/// A second base of a row that stands in a list of needs, or of a part or window that says them otherwise.
class ShowsNeeds {
 public:
  virtual ~ShowsNeeds() = default;
};
