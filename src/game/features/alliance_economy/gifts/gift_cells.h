// The rows of gifts, and the icons of what lies in them.
#pragma once

#include "game/features/alliance_economy/gifts/alliance_package_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/kit.h"

/// A gift with its sender and the time that it can still be claimed. A tap opens it.
class AlliancePackageTableCell : public ListCell<AlliancePackageData> {
 public:
  using Self = AlliancePackageTableCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const AlliancePackageData& gift) override;
  std::string NameOf(const AlliancePackageData& gift) const;
  void ShowTimeLeft();
  void OnClick();

  Ref<engine::Image> _packageIcon;
  Ref<engine::Text> _packageName;
  Ref<engine::Text> _packageTime;
};

/// An item or a resource with its name.
class GiftContentCell : public ListCell<BaseIcon::BaseIconData> {
 public:
  using Self = GiftContentCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BaseIcon::BaseIconData& thing) override;

  Ref<BaseIcon> _icon;
};

/// What a gift may hold, for a list of GiftContentCell.
std::vector<std::shared_ptr<BaseIcon::BaseIconData>> IconsOf(const AlliancePackageModule::Contents& contents);

struct GiftParameter {
  AlliancePackageData packageData;
  bool isAll = false;  // every gift at once; then packageData stays empty
};
DECLARE_WINDOW(AlliancePackageClaimMediator, GiftParameter);
DECLARE_WINDOW(AlliancePackageSendMediator, GiftParameter);
DECLARE_WINDOW(AlliancePackageSendAllMediator, void);
DECLARE_WINDOW(AlliancePackagePreviewMediator, void);
