// HeadquarterMemberTitleItemCell: a title of the kingdom with its holder, or the place for one.
#pragma once

#include "game/ui/kit.h"

struct HeadquarterMemberTitleData {
  int32_t kindowWarTitleInternalId = 0;
  int64_t uid = -1;                 // who holds it; -1 when nobody ever has
  int64_t nextAssignTitleTime = 0;  // when it may be given again
  bool tryShowAdd = false;          // a player looks for a title, and this one is vacant
  bool isShowCD = false;
  Delegate<void(const HeadquarterMemberTitleData&)> CallBack;

  int64_t GetLeftTime() const { return nextAssignTitleTime - ServerTime::Now(); }
  bool CanShowAdd() const { return tryShowAdd && GetLeftTime() <= 0; }
};

class HeadquarterMemberTitleItemCell : public ListCell<HeadquarterMemberTitleData> {
 public:
  using Self = HeadquarterMemberTitleItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const HeadquarterMemberTitleData& data) override;
  void OnTitleItemClick();
  void Tick();

  Ref<engine::Text> _title;
  Ref<engine::Image> _shame;
  Ref<engine::Image> _titleIcon;
  Ref<engine::Image> _plusIcon;
  Ref<engine::Text> _unappointedText;
  Ref<engine::Text> _playerNameText;
  Ref<engine::Text> _cdText;
};
