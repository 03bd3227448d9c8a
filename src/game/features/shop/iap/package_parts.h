// The parts of which all windows that show a package are made.
#pragma once

#include "game/features/shop/iap/package_offer.h"
#include "game/ui/kit.h"

class BaseIcon;
class GenericEvent;

/// The group whose package "paymentSuccess" tells of; empty when something else was paid.
std::string BoughtGroup(const GenericEvent& payment);

/// One thing in a package: its icon, name and count.
class IAPPackageItem : public ListCell<Reward> {
 public:
  using Self = IAPPackageItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const Reward& reward) override;

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
};

/// The package's picture on its background, with what it is worth and the diamonds that it holds.
class PackagePicture : public Part<PackageOffer> {
 public:
  using Self = PackagePicture;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const PackageOffer& offer) override;

  Ref<engine::Image> _background;
  Ref<engine::Image> _graph;
  Ref<engine::Text> _discount;
  Ref<engine::SceneObject> _diamondPanel;
  Ref<engine::Text> _diamonds;
};

/// How long a package is still on offer. Its owner ticks it.
class PackageValidity : public BaseComponent {
 public:
  using Self = PackageValidity;
  static void Describe(WindowDescription<Self>& part);

  /// True once the time has run out.
  bool Show(const IAPPackageData& package);
  /// The same, and the catalogue is asked for anew when it has.
  bool ShowOrReload(const IAPPackageData& package);

 private:
  Ref<engine::SceneObject> _timerIcon;
  Ref<engine::Text> _time;
};

/// A button for each way in which the package can be paid.
class PackageBuyButtons : public Part<PackageOffer> {
 public:
  using Self = PackageBuyButtons;
  static void Describe(WindowDescription<Self>& part);

  /// Other captions, for a package that has just been bought.
  void OfferAgain();
  void HideDiamondButton() { SetVisible(_diamondButton, false); }

  Signal<> onClicked;

 private:
  void OnFeed(const PackageOffer& offer) override;
  void OnMoneyBuyClick();
  void OnDiamondBuyClick();

  Ref<engine::SceneObject> _worth;
  Ref<engine::Text> _rawPrice;
  Ref<engine::Button> _moneyButton;
  Ref<engine::Text> _price;
  Ref<engine::Button> _diamondButton;
  Ref<engine::Text> _diamondCaption;
  Ref<PriceTag> _diamondPrice;
  const IapPackageConfigCell* _offered = nullptr;
};
