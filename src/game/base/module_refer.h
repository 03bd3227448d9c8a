// ModuleRefer: one accessor for each feature module. The module is made and registered when it is first asked
// for.
//
//   ModuleRefer::PlayerModule().GetUid();     // include the module's own header for its operations
//
// Each module's .cpp defines its accessor with REGISTER_MODULE (module_catalogue.h).
#pragma once

// Lets code reach a feature module without including that module's header or holding a pointer to
// it. A call goes to the static accessor, whose definition in the module's .cpp asks ModuleManager
// to retrieve the module by its type. The classes are only declared here, which is enough for
// returning references and keeps changes to one module's header from recompiling everything that
// includes this one. Modules come to life in the order of their first retrieval, whether by an
// accessor or by the catalogue, and not in the order of the lists below.
class AchievementModule;
class ActivityModule;
class ActivityRewardCenterModule;
class AllianceCeremonyModule;
class AllianceHospitalModule;
class AllianceJobModule;
class AllianceLogModule;
class AllianceModule;
class AlliancePackageModule;
class AlliancePortalModule;
class AllianceRecommendModule;
class AllianceTechModule;
class AllianceTradeModule;
class AllianceVaultModule;
class BattleModule;
class BeastDungeonModule;
class BeastDungeonTutorialModule;
class BeastMilitaryModule;
class BeastModule;
class BeastStudyModule;
class BenefitModule;
class BookmarkModule;
class BuildingBadgeModule;
class BuildingsModule;
class CallInitModule;
class ChapterQuestModule;
class ChatModule;
class ChooseModule;
class CinematicModule;
class CityBuffModule;
class CityModule;
class CityPVEModule;
class CityRandomRewardModule;
class ClientConfigModule;
class CollectingModule;
class CommunityModule;
class ContactsChatModule;
class CustomerSupportModule;
class DailyActivityModule;
class DailyMonthModule;
class DailyPackageModule;
class DailySigninModule;
class DiyLotteryModule;
class DugoutModule;
class EmojiModule;
class EquipmentModule;
class EquipmentStoneModule;
class EuropeModule;
class FeatureOpenModule;
class GamePopupModule;
class GatherModule;
class GoldEventModule;
class GuideModule;
class GveModule;
class HeadquaterModule;
class HealModule;
class HeroMineModule;
class HeroModule;
class HudActivitiesModule;
// The macro turns the class name into the catalogue's key, and the catalogue wakes modules of the
// same time in the byte order of those keys. Upper case sorts before lower case: of "IAPModule"
// and "IapPrizePoolModule" the former comes first, since 'A' is 0x41 and 'a' is 0x61. Renaming a
// module can therefore change when it is made relative to the others.
class IAPModule;
class IapPrizePoolModule;
class IdleQueueModule;
class IntelligenceModule;
class InventoryModule;
class JobModule;
class KingdomMapModule;
class KingdomSkillModule;
class LevelGiftModule;
class LimitedTimeChestModule;
class LoginPopupModule;
class LordTalentModule;
class MailModule;
class MarchModule;
class MarqueeModule;
class MiniMapModule;
class MiniWonderModule;
class ModModule;
class NLPModule;
class NewbieModule;
class NpcStoreModule;
class ParadeGroundModule;
class PensionModule;
class PerformanceModule;
class PlayerModule;
class PowerAdditionModule;
class PowerUpModule;
class PreloadingModule;
class QuestModule;
class RadarModule;
class RallyModule;
class RebelModule;
class RedPointModule;
class ResearchModule;
class ResistanceDonationModule;
class ResourceModule;
class RestartErrorPopupModule;
class SavingPotModule;
class ScoutModule;
class SearchCoordinateModule;
class SearchPVEModule;
class SettingModule;
class SingleItemUseModule;
class StaminaModule;
class StartupLoaderModule;
class StaticMapDataModule;
class StoreModule;
class SuperMineModule;
class TimerQuestModule;
class TipsModule;
class ToastModule;
class TradePostModule;
class TrainingModule;
class TroopFormationModule;
class VaultModule;
class VipModule;
class WarListModule;
class WonderModule;
class WonderTowerModule;
class WorldModule;
class WoundedCompensationModule;

// An accessor usually bears the name of the class it returns, and inside this struct the
// function's name hides the class. The leading :: in the return types reaches past it to the
// global class, so keep it on new lines. Adding a module takes three steps: declare the class
// above, declare the accessor here, and put REGISTER_MODULE in the module's .cpp. Without that
// last step a call compiles but doesn't link.
struct ModuleRefer {
  // App shell
  static ::EuropeModule& EuropeModule();
  static ::RestartErrorPopupModule& RestartErrorPopupModule();
  static ::ClientConfigModule& ClientConfigModule();
  static ::PowerAdditionModule& PowerAdditionModule();
  static ::GamePopupModule& GamePopupModule();
  static ::FeatureOpenModule& FeatureOpenModule();

  // Start-up
  static ::LoginPopupModule& LoginPopupModule();
  static ::CallInitModule& CallInitModule();
  static ::PerformanceModule& PerformanceModule();
  static ::PreloadingModule& PreloadingModule();
  static ::SettingModule& SettingModule();
  static ::StartupLoaderModule& StartupLoaderModule();

  // Common interface
  static ::ToastModule& ToastModule();
  static ::RedPointModule& RedPointModule();
  static ::TipsModule& TipsModule();
  static ::MarqueeModule& MarqueeModule();

  // Player and account
  static ::NLPModule& NLPModule();
  // The result is a reference, so there is no null to test for. Bind it with auto& when keeping it
  // in a local variable, because plain auto asks for a copy of the module.
  static ::PlayerModule& PlayerModule();
  static ::VipModule& VipModule();
  static ::AchievementModule& AchievementModule();
  static ::ModModule& ModModule();
  static ::PowerUpModule& PowerUpModule();
  static ::CustomerSupportModule& CustomerSupportModule();

  // Resources, benefits and research
  static ::ResourceModule& ResourceModule();
  static ::BenefitModule& BenefitModule();
  static ::StaminaModule& StaminaModule();
  static ::ResearchModule& ResearchModule();
  static ::VaultModule& VaultModule();
  static ::ResistanceDonationModule& ResistanceDonationModule();

  // Head-up display and jobs
  static ::JobModule& JobModule();
  static ::AllianceJobModule& AllianceJobModule();
  static ::IdleQueueModule& IdleQueueModule();
  static ::HudActivitiesModule& HudActivitiesModule();

  // City
  static ::CityModule& CityModule();

  // City buildings
  static ::BuildingsModule& BuildingsModule();
  static ::HealModule& HealModule();
  static ::CityBuffModule& CityBuffModule();
  static ::BuildingBadgeModule& BuildingBadgeModule();
  static ::DugoutModule& DugoutModule();

  // Maps
  static ::MiniMapModule& MiniMapModule();

  // Kingdom map
  static ::SearchCoordinateModule& SearchCoordinateModule();
  static ::WorldModule& WorldModule();
  static ::IntelligenceModule& IntelligenceModule();
  static ::KingdomMapModule& KingdomMapModule();
  static ::StaticMapDataModule& StaticMapDataModule();
  static ::GatherModule& GatherModule();
  static ::GveModule& GveModule();
  static ::BookmarkModule& BookmarkModule();

  // Marches
  static ::MarchModule& MarchModule();

  // Battles
  static ::BattleModule& BattleModule();

  // Military
  static ::SearchPVEModule& SearchPVEModule();
  // REGISTER_MODULE(TrainingModule) expands to the body of this accessor, which returns
  // RetrieveModule<::TrainingModule>(), and to a static bool whose initialiser adds
  // "TrainingModule" to the catalogue with an empty list of times. WakeAll finds no match in an
  // empty list, so such a module waits for its first caller. With Wake::AtBoot as a second
  // argument the list holds one time, and WakeAll(Wake::AtBoot) makes the module without being
  // asked.
  static ::TrainingModule& TrainingModule();
  static ::RallyModule& RallyModule();
  static ::WarListModule& WarListModule();
  static ::ParadeGroundModule& ParadeGroundModule();
  static ::RadarModule& RadarModule();
  static ::ScoutModule& ScoutModule();
  static ::PensionModule& PensionModule();
  static ::TroopFormationModule& TroopFormationModule();

  // Heroes
  static ::HeroModule& HeroModule();
  static ::HeroMineModule& HeroMineModule();

  // Beasts
  static ::BeastModule& BeastModule();
  static ::BeastStudyModule& BeastStudyModule();
  static ::BeastMilitaryModule& BeastMilitaryModule();

  // Alliance
  static ::AllianceModule& AllianceModule();
  static ::AllianceLogModule& AllianceLogModule();
  static ::AllianceRecommendModule& AllianceRecommendModule();

  // Chat
  static ::EmojiModule& EmojiModule();
  static ::ChatModule& ChatModule();
  static ::ContactsChatModule& ContactsChatModule();
  static ::CommunityModule& CommunityModule();

  // Mail
  static ::MailModule& MailModule();

  // Items, talents and collections
  static ::InventoryModule& InventoryModule();
  // The accessor's name differs from its class. REGISTER_MODULE uses one name for both, so it
  // can't produce this definition: it has to be written out by hand, and
  // REGISTER_MODULE_WITHOUT_ACCESSOR can enter LordTalentModule in the catalogue.
  static ::LordTalentModule& TalentModule();
  // A second way to the type that the next accessor returns. REGISTER_MODULE(SingleItemUseModule)
  // defines only the accessor named after the class, so this one needs a definition of its own.
  static ::SingleItemUseModule& ItemUseModule();
  static ::SingleItemUseModule& SingleItemUseModule();
  static ::CollectingModule& CollectingModule();

  // Equipment
  static ::EquipmentModule& EquipmentModule();
  static ::EquipmentStoneModule& EquipmentStoneModule();

  // Shops
  static ::StoreModule& StoreModule();
  static ::NpcStoreModule& NpcStoreModule();
  static ::TradePostModule& TradePostModule();
  static ::IAPModule& IAPModule();
  static ::LimitedTimeChestModule& LimitedTimeChestModule();
  static ::LevelGiftModule& LevelGiftModule();
  static ::SavingPotModule& SavingPotModule();
  static ::IapPrizePoolModule& IapPrizePoolModule();

  // Tutorial and quests
  static ::CinematicModule& CinematicModule();
  static ::QuestModule& QuestModule();
  static ::GuideModule& GuideModule();
  static ::NewbieModule& NewbieModule();
  static ::ChapterQuestModule& ChapterQuestModule();
  static ::TimerQuestModule& TimerQuestModule();

  // Timed events
  static ::ActivityModule& ActivityModule();
  static ::ActivityRewardCenterModule& ActivityRewardCenterModule();
  static ::GoldEventModule& GoldEventModule();
  static ::RebelModule& RebelModule();
  static ::MiniWonderModule& MiniWonderModule();
  static ::WoundedCompensationModule& WoundedCompensationModule();

  // Daily rewards
  static ::DailyActivityModule& DailyActivityModule();
  static ::DailySigninModule& DailySigninModule();
  static ::DailyPackageModule& DailyPackageModule();
  static ::DailyMonthModule& DailyMonthModule();
  static ::ChooseModule& ChooseModule();
  static ::DiyLotteryModule& DiyLotteryModule();
  static ::CityRandomRewardModule& CityRandomRewardModule();

  // Beast dungeon
  static ::BeastDungeonModule& BeastDungeonModule();
  static ::BeastDungeonTutorialModule& BeastDungeonTutorialModule();

  // Alliance economy
  static ::AllianceTechModule& AllianceTechModule();
  static ::AllianceTradeModule& AllianceTradeModule();
  static ::AlliancePackageModule& AlliancePackageModule();

  // Alliance territory
  static ::SuperMineModule& SuperMineModule();
  static ::AllianceVaultModule& AllianceVaultModule();
  static ::AlliancePortalModule& AlliancePortalModule();
  static ::AllianceCeremonyModule& AllianceCeremonyModule();
  static ::AllianceHospitalModule& AllianceHospitalModule();

  // Kingdom war
  static ::WonderModule& WonderModule();
  static ::WonderTowerModule& WonderTowerModule();
  // The spelling has to agree in the class declaration, this accessor and the registration,
  // because the macro pastes the same word into each place. Change them together or not at all.
  static ::HeadquaterModule& HeadquaterModule();
  static ::KingdomSkillModule& KingdomSkillModule();

  // City expedition
  static ::CityPVEModule& CityPVEModule();
};
