// AssetManagerMediator: a developer's window that lists what is loaded, how often it is held, and why.
#pragma once

#include "framework/assets/asset_bundle_cache.h"
#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"

/// One asset or bundle.
class AssetInfoElement : public BaseComponent {
 public:
  using Self = AssetInfoElement;

  /// Takes an AssetCacheRefInfo.
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void AddText(std::string_view title, std::string_view content);

  Ref<engine::Text> _template;
};

class AssetManagerMediator : public UIMediator {
 public:
  using Self = AssetManagerMediator;

  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnRefresh();
  void OnExit();
  void AddAssetInfo(const AssetCacheRefInfo& info);

  Ref<AssetInfoElement> _template;
  Ref<engine::Button> _refresh;
  Ref<engine::Button> _exit;
  Ref<engine::SceneObject> _dataRoot;
};
