// Rewards in mails.
#include "game/features/mail/components/mail_reward_components.h"

#include <algorithm>

#include "data/config/benefits.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "game/features/mail/mail_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/ui_component_helper.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"

REGISTER_PART(MailRewardSlot);
REGISTER_PART(MailMonsterRewardComponent);
REGISTER_PART(MailGveRewardComponent);
REGISTER_PART(MailLootComponent);
REGISTER_PART(MailPensionComponent);
REGISTER_PART(MailTimerBuffRewardComponent);
REGISTER_MAIL_COMPONENT(MailMonsterRewardComponent, "rewards");
REGISTER_MAIL_COMPONENT(MailGveRewardComponent, "gve_rewards");
REGISTER_MAIL_COMPONENT(MailLootComponent, "battle_loot");
REGISTER_MAIL_COMPONENT(MailPensionComponent, "pvp_pension");
REGISTER_MAIL_COMPONENT(MailTimerBuffRewardComponent, "timer_buff_reward");

namespace {

std::string Short(int64_t count, NumRuleType rule) {
  return NumUtils::Format(count, rule, RoundOffType::TRUNC_MANTISSA);
}

/// The entries whose rows exist, by the rows' priority.
template <class Config>
std::vector<std::pair<int32_t, int64_t>> Sorted(const Json& counts, const Config& config) {
  std::vector<std::pair<int32_t, int64_t>> rewards;
  for (const Json::Member& entry : counts.Members()) {
    if (const int32_t id = entry.name.AsInt(); config.Find(id) != nullptr) {
      rewards.emplace_back(id, entry.value.AsLong());
    }
  }
  std::stable_sort(rewards.begin(), rewards.end(), [&config](const auto& a, const auto& b) {
    return config.Find(a.first)->Priority < config.Find(b.first)->Priority;
  });
  return rewards;
}

std::string Filled(const Json& data, const char* name) {
  const auto arguments = MailModule::GetParamByKey(name, data["param"]);
  return Localization::Instance().GetWithPara(data["keys"][name].AsText(),
                                              {arguments.begin(), arguments.end()});
}

}  // namespace

void MailRewardSlot::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Size(360, 92);
  part.Bind(FIELD(_iconRoot), "p_icon_root").Size(76, 76);
  part.Bind(FIELD(_textName), "p_text_name");
}

void MailRewardSlot::Show(const DataObject& icon, const std::string& name, int64_t count) {
  if (!_icon) {
    _icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s",
                                                                       _iconRoot->Place());
  }
  if (_icon) {
    _icon->FeedData(icon);
  }
  _textName->SetText(name + " ×" + Short(count, NumRuleType::SHOW_ADVANCED_ABBR));
}

void MailRewardSlot::ShowItem(int32_t id, int64_t count) {
  const auto icon = BaseIconDataUtils::CreateItemIconData(id, count, false, false);
  Show(icon, icon->GetName(), count);
}

void MailRewardSlot::ShowResource(int32_t id, int64_t count) {
  const auto icon = std::make_shared<BaseIcon::ResourceIconData>();
  icon->ItemId = id;
  icon->ItemCount = count;
  Show(icon, icon->GetName(), count);
}

void MailMonsterRewardComponent::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_rewardText), "p_text_rewards").Label("id_uppercase_rewards");
  part.Bind(FIELD(_slot), "p_item_slot").Hidden();
}

void MailMonsterRewardComponent::Show(const Json& data) {
  if (!TemplateType().empty()) {
    _rewardText->SetText(Utils::I18N(TemplateType()));
  }
  ShowRewards(data);
}

void MailMonsterRewardComponent::ShowRewards(const Json& rewards) {
  _slots.SetTemplate(_slot);
  for (const auto& [id, count] : Sorted(rewards["resource_main"], ConfigRefer::ResourceMainConfig())) {
    _slots.Create()->ShowResource(id, count);
  }
  for (const auto& [id, count] : Sorted(rewards["itemlist"], ConfigRefer::ItemlistConfig())) {
    _slots.Create()->ShowItem(id, count);
  }
}

void MailGveRewardComponent::Describe(WindowDescription<Self>& part) {
  part.Base<MailMonsterRewardComponent>();
  part.Bind(FIELD(_textReason), "p_text_rewards_reason");
}

void MailGveRewardComponent::Show(const Json& data) {
  ShowRewards(data["reward"]);
  _rewardText->SetText(Filled(data, "title"));
  _textReason->SetText(Filled(data, "subject"));
}

void MailLootComponent::Describe(WindowDescription<Self>& part) {
  part.Base<MailMonsterRewardComponent>();
}

void MailLootComponent::Show(const Json& data) {
  _rewardText->SetText(Utils::I18N("id_uppercase_loot"));
  if (!data["resources"].IsObject()) {
    NLogger::Error("[MailLootComponent] parse jtoken to Type MailLootComponentData failed");
    return;
  }
  ShowRewards(Json::Object({{"resource_main", data["resources"]}}));
}

void MailPensionComponent::Describe(WindowDescription<Self>& part) {
  part.Child<engine::Text>("p_panel_title_text").Label("mail_salvage_subtitle");
  part.Child<engine::Text>("p_text_discription").Label("mail_salvage_tip");
  part.Child<engine::Text>("p_text_kills_pension").Label("salvage_kill_rewards");
  part.Bind(FIELD(_valueKills), "p_value_kills_gold");
  part.Child<engine::Text>("p_text_wound_pension").Label("salvage_loss_rewards");
  part.Bind(FIELD(_valueWound), "p_value_wound_gold");
}

void MailPensionComponent::Show(const Json& data) {
  _valueKills->SetText(Short(data["killing_reward"].AsLong(), NumRuleType::SHOW_STANDARD_ABBR));
  _valueWound->SetText(Short(data["lose_reward"].AsLong(), NumRuleType::SHOW_STANDARD_ABBR));
}

void MailTimerBuffRewardComponent::Describe(WindowDescription<Self>& part) {
  part.Child<engine::Text>("p_panel_title_text").Label("id_uppercase_benefits_activated");
  part.Bind(FIELD(_icon), "p_icon_benefit");
  part.Bind(FIELD(_textName), "p_text_benefit");
  part.Bind(FIELD(_textDescription), "p_text_discription");
  part.Bind(FIELD(_value), "p_value_benefit");
  part.Child<engine::Text>("p_text_benefit_time").Label("id_duration");
  part.Bind(FIELD(_duration), "p_value_benefit_time");
}

void MailTimerBuffRewardComponent::Show(const Json& data) {
  const auto* buff = ConfigRefer::BuffConfig().Find(data["i_buff"].AsInt());
  if (buff == nullptr) {
    return;
  }
  SpriteManager::Instance().LoadSprite(buff->Image, *_icon, "sp_icon_missing");
  _textName->SetText(buff->LocName());
  _textDescription->SetText(buff->LocDescription());
  _value->SetText(buff->ValueDisplay());
  _duration->SetText(Utils::FormatSimpleTime(data["duration"].AsLong()));
}
