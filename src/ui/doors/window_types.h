#pragma once

#include "foundation/enum.h"

// Every window by its number. A window's node, class and layout have the name that stands here.
ENUM(eMessageBoxType, None, AutoEquipItem, ItemSortOption, ItemSellFilter, ItemSell, AutoMagicExtractionItem,
     SimpleConfirm, SimpleOK, SimpleLongOK, NeedAssetQuestion, NotEnoughAssetConfirm, AllHeroList, SkillInfo,
     RebirthWorldMap, Setting, SettingPerformance, SettingSound, SettingContact, SettingAccount, SettingDeviceChange,
     SettingLanguage, SettingHelp, MyAssetList, RuneStatInfo, ItemReinforce, ItemPromotion, ItemConvert,
     HeroPromotionInfo, ItemShop, NotEnoughItemConfirm, Ranking, ShowUserInfo, BattleLog, PurchaseConfirm, PvPReward,
     MailBox, Archivement, SingleItemSell, TipDetailInfo, SettingNicknamePay, SettingUserInfo, SettingUserIcon, Mission,
     RandomBoxOpen, AccountList, HeroReset, AutoBattleResult, AutoLevelUp, HeroLevelPowerUp, SettingGame,
     ItemUpgradeInfo, WorldMapDungeon, AlchemistCamp, SelectPotionUI, SyncToServer = 55, AutoExtract,
     WorldMapNPCUpgrade, SpecialMarket, Notice, AttendanceReward, SocketItemSelect, ConfirmSelectServer, Smithy,
     SelectLanguage, HeroMaxStat, MagicCube, CubeItemSelect, AllEquipment, GuildList, SearchGuild, CreateGuild,
     GuildManage, GuildExpLog, ChangeRepresentationHero, GuildDetailInfo, UserResearchLog, GuildRanking,
     GuildBattleReward, GuildBattleLog, GuildBattleSearch, GuildBattleFormation, SearchGuildBattleProgress,
     GuildBattleHelp, GuildBattleActivityLog, GuildMemberBattleFormation, GuildResearchRanking,
     GuildEliteBattleSelectMember, GuildEliteBattleSquad, GuildLogInfo, WorldMapInfinityDungeon, BuffItemControl,
     Credit, Youtube, DamageRadius, WorldMapItemSelect, WorldMapItemConvertProgress, ContinuityReinforce,
     WorldMapScroll, WorldMapMaterialDungeon, MaterialTempStorage, MaterialTempBox, WorldMapBasementDungeon,
     RandomMaterialBoxOpen, IceKingdomMineWindow, AddIceKingdomMiner, GetIceKingdomMine, Training, RandomItemInfo,
     RandomItemInfo2, ShowResultItem, SelectEnchantScroll, RandomItemInfo3, StorageItemSell, StorageItemSellFilter,
     ExcludeItemSetting, GuildGift, RaidBattleSelectHero, ServerTransfer, RandomAD, ChatBlockList, JewelEventWindow,
     iOSHelp, YouTubeNew, ChatSetting, AuctionHouse, MyAuction, AuctionAdd, SelectAuctionItem,
     PurchaseConfirmAuctionItem, AuctionAgreement, AuctionReview, AuctionDetailReview, ReportAuctionItem, AuctionReport,
     OngoingReportAuctionItemDetailView, ProcessedReportAuctionItemDetailView, PurchaseRandomItem,
     PurchasedRandomItemList, PurchaseAsset, SelectTalismanItem, SettingSendGuildGift, PurchaseAssetEx = 144,
     SettingShowAuctionList, DPSDetailLog, SettingDPSLog, ShowHeroInfo, ADVIPReward, BeginnerTeamEditor, HeroInfo,
     RaidItemTest, BeginnerGuideSetup, AutoBattleRewardCalc, MacroConfirm, HeroInventorySetting, ArtifactMap,
     ArtifactExplore, ArtifactBook, ArtifactBookDetailInfo, ArtifactBookDetailInfoReset, ArtifactBookAllList,
     PurchaseTicket, ReportUser, TicketAlram, RaidLuckyBoxItemShop, SimpleConfirmToday, SimpleConfirmOnce,
     ShowApplyEffect, ShowApplyEffectForHero, ItemShopSetting, PurchaseDungeonTicket, SelectItemForEquip,
     SingleItemForEquip, SettingAutoProductItem, ShowCards, RecallCards, RecallCardsResult, ShowRecallLevelInfo,
     CardPromotionAllResult, ShowHeroStatInfo, RebirthStageModeInfo, SettingMine, SelectMiner, ShowMinerInfo,
     MineLevelUp, RefineryLevelUp, SmithyLevelUp, ShowSmithyProductLevelInfo, MaxSilverLevelUp, MaxReinforceLevelUp,
     SettingHeroInventory, ProductOneSet, SelectMultiItemForEquipResult, PurchaseSoulItemMaterialsConfirmToday,
     GettingAllMailResult, OfflineMining, RapidAccessAlert, ADSkipConfirm, RefinerySpeedUp = 201, ShowAlarmList,
     SelectTransferTargetHero, RecallCardsManualSelect, GuildInfo, GuildResearch, AutoRefine, RecentlyAuctionHouse,
     ShoesLevelUp, RebirthResultWindow, SelectArtifactItem, RebirthGodLevelUp, RankingLog, GoldShop = 215,
     AssetInfoWindow, RecommendJewelShop)

ENUM(eMessageBoxResult, Confirm, Cancel, Close)
