// A resource's picture with an amount beside it, given by the picture's name or by the resource's row.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/base_component.h"

/// What both look like.
class BaseResourceIcon : public BaseComponent {
 public:
  using Self = BaseResourceIcon;
  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  Ref<engine::Image> _image;
  Ref<engine::Text> _amountText;
};

struct ResourceInfo {
  std::string imagePath;
  int64_t count = 0;
};

class ResourceIcon : public BaseResourceIcon {
 public:
  using Self = ResourceIcon;
  void OnFeedData(const DataObject& data) override;  // a ResourceInfo
  static void Describe(WindowDescription<Self>& part);
};

class ResourceImageCount : public BaseResourceIcon {
 public:
  using Self = ResourceImageCount;
  struct ResourceInfo {
    int32_t id = 0;
    int64_t count = 0;
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);
};
