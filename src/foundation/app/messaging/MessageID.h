/*
 * Names the messages of the bus as constants, grouped by subject into nested structs. Nothing here
 * runs: constinit has the constants built at compile time, so they are ready even during static
 * initialisation, and inline lets all translation units share one object for each. Every group has
 * a Root, usually the beginning of the texts beside it. Some Roots end in a dot and some texts do
 * not begin with their Root, so take a text from its constant and do not build it from parts.
 * Groups reuse member names such as Died, so a name means little without its group.
 */
#pragma once
#include "foundation/app/ConstantName.h"

namespace App {

using MessageText = ConstantName;

/// The vocabulary of the message bus. Content stores these texts too, so each one stays as it is, odd spellings
/// included.
struct MessageID {
    // Names and texts part ways in places: FlyingStopped and SwimingStopped both have texts that
    // finish in "ended", and RefreshClothes turns its words round to "player.clothes.refresh".
    // Search stored content by the text, not by the name.
    struct Player {
        // "player.died" is also the beginning of "player.died.late", so only a comparison of the
        // whole text tells Died from DiedLate. AbilityChanged and AbilitiesChanged are likewise
        // two messages, one word apart.
        static inline constinit const MessageText Root{"player"}, Died{"player.died"}, DiedLate{"player.died.late"},
            Busted{"player.busted"}, Respawned{"player.respawned"}, WeaponChanged{"player.weapon.changed"},
            VehicleEnter{"player.vehicle.enter"}, VehicleLeave{"player.vehicle.leave"},
            FlyingStarted{"player.flying.started"}, FlyingStopped{"player.flying.ended"},
            RestStarted{"player.rest.started"}, RestEnded{"player.rest.ended"},
            MeeleAttackDone{"player.melee.attack.done"}, MedkitUsed{"player.medkit.used"},
            AbilityChanged{"player.ability.changed"}, ExperienceGained{"player.experience.gained"},
            LevelUp{"player.level.up"}, Spawned{"player.spawned"}, SwimingStarted{"player.swiming.started"},
            SwimingStopped{"player.swiming.ended"}, GotInsideVehicle{"player.vehicle.gotInside"},
            RefreshClothes{"player.clothes.refresh"}, AbilitiesChanged{"player.abilities.changed"},
            FirstLevelUp{"player.first.level.up"}, AbilityActivate{"player.ability.activate"},
            SkillUpgrade{"player.skill.upgrade"};
    };

    // Died here is "agent.died", a different message from the Died of Player, Dog, Animal or Boss;
    // a subscriber to one does not get the others.
    struct Agent {
        static inline constinit const MessageText Root{"agent"}, Died{"agent.died"}, Despawn{"agent.despawn"};
    };

    // The text of HairDresser follows Root with no dot between them, so splitting it at dots gives
    // one part, not two.
    struct PlayerSkillLevelUp {
        static inline constinit const MessageText Root{"playerSkillLevelUp"},
            HairDresser{"playerSkillLevelUphairDresser"};
    };

    // LevelUp is "dog.levelup" in one word, while the player's is "player.level.up". Two of the
    // texts repeat the subject, as in "dog.dogs.equipped".
    struct Dog {
        static inline constinit const MessageText Root{"dog"}, Died{"dog.died"}, ReviveOffer{"dog.revive.offer"},
            Revived{"dog.revived"}, LevelUp{"dog.levelup"}, DogsEquipped{"dog.dogs.equipped"},
            ReviveButtonPressed{"dog.dogs.reviveButtonPressed"};
    };

    // InsufficientFunds has a capital inside its text, "shop.Insufficient.funds", which a
    // case-sensitive search has to match.
    struct Shop {
        static inline constinit const MessageText Root{"shop"}, ItemBought{"shop.item.bought"},
            ItemUpgraded{"shop.item.upgraded"}, ItemFocused{"shop.item.focused"}, ItemEquiped{"shop.item.equiped"},
            ShopZoneEntered{"shop.shopZone.entered"}, ClothesShopZoneEntered{"shop.clothesShopZone.entered"},
            InsufficientFunds{"shop.Insufficient.funds"};
    };

    // ReloadStoredVehicles has no dot after "garage", so a filter on "garage." finds ZoneEntered
    // and GarageOffer but not this one.
    struct Garage {
        static inline constinit const MessageText Root{"garage"}, ZoneEntered{"garage.zone.entered"},
            GarageOffer{"garage.offer"}, ReloadStoredVehicles{"garagereloadStoredVehicles"};
    };

    // Enter and Leave are "vehicle.enter" and "vehicle.leave"; the player's VehicleEnter and
    // VehicleLeave are separate messages whose texts begin with "player.". Sending one does not
    // reach subscribers of the other.
    struct Vehicle {
        static inline constinit const MessageText Root{"vehicle"}, Enter{"vehicle.enter"}, Leave{"vehicle.leave"},
            TrailerAvaiable{"vehicle.trailerAvaiable"}, TrailerConnect{"vehicle.trailerConnect"},
            TrailerDisconnect{"vehicle.trailerDisconnect"}, Despawn{"vehicle.despawn"},
            ReadyToEnter{"vehicle.readyToEnter"};
    };

    // BorderLeave and Leave are apart by the middle part: "airplane.border.leave" against
    // "airplane.leave". Neither is the beginning of the other.
    struct Airplane {
        static inline constinit const MessageText Root{"airplane"}, Enter{"airplane.enter"}, Leave{"airplane.leave"},
            BorderLeave{"airplane.border.leave"}, BorderEnter{"airplane.border.enter"};
    };

    // The message for zero life is not shared with the groups that have a Died: Dead is
    // "health.dead" and stands on its own.
    struct Health {
        static inline constinit const MessageText Root{"health"}, Changed{"health.changed"}, Dead{"health.dead"};
    };

    // All texts of this group, Root included, spell the subject "intercativeObject". They agree
    // with each other, so a change to one alone would split it from its Root and from stored
    // content.
    struct InteractiveObject {
        static inline constinit const MessageText Root{"intercativeObject"},
            Interaction{"intercativeObject.interaction"}, Registered{"intercativeObject.registered"},
            Unregistered{"intercativeObject.unregistered"}, Avaiable{"intercativeObject.avaiable"},
            Unavaiable{"intercativeObject.unavaiable"};
    };

    // The texts follow the names closely, but not in case: QuestNPCKilled is
    // "quest.questNpcKilled". Members that begin with Quest repeat the subject after the dot,
    // while Completed and Failed do not.
    struct Quest {
        static inline constinit const MessageText Root{"quest"}, Offer{"quest.offer"},
            Notification{"quest.notification"}, Completed{"quest.completed"}, Failed{"quest.failed"},
            QuestVehicleDestroyed{"quest.questVehicleDestroyed"}, OfferDialogClosed{"quest.offerDialogClosed"},
            Progressed{"quest.progressed"}, ObjectiveBuyActivated{"quest.objectiveBuyActivated"},
            QuestNPCKilled{"quest.questNpcKilled"}, QuestActivated{"quest.questActivated"},
            QuestDeactivated{"quest.questDeactivated"};
    };

    // Completed is also a member of Quest and Lockpicking; the text "job.completed" keeps this one
    // apart.
    struct Job {
        static inline constinit const MessageText Root{"job"}, Completed{"job.completed"};
    };

    // Hacking and the doubled reward each have a Finished and a Gained message. The Gained texts
    // hold one more "reward" part: "reward.hacking.finished" goes with
    // "reward.hacking.reward.gained".
    struct Reward {
        static inline constinit const MessageText Root{"reward"}, HackingFinished{"reward.hacking.finished"},
            HackingRewardGained{"reward.hacking.reward.gained"}, OfferRewardedAd{"reward.offer.rewarded.ad"},
            DoubledRewardFinished{"reward.doubledReward.finished"},
            DoubledRewardGained{"reward.doubledReward.reward.gained"}, ShowAdsInfoView{"reward.showAdsInfoView"};
    };

    // The texts leave out the Start of the names: StartHackingTerminal is
    // "minigame.hacking.terminal".
    struct Minigame {
        static inline constinit const MessageText Root{"minigame"}, StartHackingTerminal{"minigame.hacking.terminal"},
            StartHackingCreditCard{"minigame.hacking.creditCard"};
    };

    // Root is singular and ends in a dot, unlike the group's name. Behind it come two branches:
    // "stockExchange" with four messages and "bussinessInvestments" with one.
    struct Investments {
        static inline constinit const MessageText Root{"investment."},
            ShowStockMarket{"investment.stockExchange.showStockMarket"},
            ShowOwnedTransactions{"investment.stockExchange.showOwnedTransactions"},
            SellTransaction{"investment.stockExchange.sellTransaction"},
            BuyTransaction{"investment.stockExchange.buyTransaction"},
            ShowBussinessInvestment{"investment.bussinessInvestments.showInvestmentView"};
    };

    // Two styles live side by side: ShowSkills is "gui.show.skills", ShowDroneStation is
    // "gui.showDroneStation". A filter on "gui.show." therefore misses the drone station and the
    // ship shop, while one on "gui.show" takes in both styles.
    struct GUI {
        // ViewChanging and ViewChanged are two messages, as are ScopeAimStarted and ScopeAimEnded;
        // a subscriber that needs both ends of a pair has to subscribe twice.
        static inline constinit const MessageText Root{"gui"}, ShowText{"gui.show.text"},
            ShowStaticText{"gui.show.static.text"}, RespawnDialogClosed{"gui.respawn.dialog.closed"},
            RadarItemRegistered{"gui.radar.item.registered"}, RadarItemUnregistered{"gui.radar.item.unregistered"},
            ShowSkills{"gui.show.skills"}, CloseSkills{"gui.close.skills"},
            ShowFastFoodDeliveryUpgrades{"gui.show.fastfoodDeliveryUpgrades"}, ShowTrailersShop{"gui.show.trailerShop"},
            ShowDroneStation{"gui.showDroneStation"}, ShowShipShop{"gui.showShipShop"},
            GamePromoOpened{"gui.gamePromoOpened"}, GamePromoClosed{"gui.gamePromoClosed"},
            GUICreated{"gui.guiCreated"}, ViewChanged{"gui.viewChanged"}, ViewChanging{"gui.viewChanging"},
            GrenadeTypeChanged{"gui.grenadeTypeChanged"}, LanguageChanged{"gui.languageChanged"},
            ExposureChanged{"gui.exposureChanged"}, ScopeAimStarted{"gui.scopeAimStarted"},
            ScopeAimEnded{"gui.scopeAimEnded"}, GameViewClosed{"gui.gameViewClosed"};
    };

    // The last part is "Clicked" in some texts and "clicked" in others: ShowMainViewClicked has
    // the capital, ShowMapClicked does not. InputsRemapped, ChangeAdsConsent and EnterLootScene do
    // not end in it at all, so the ending is no test for a click.
    struct InputSignal {
        // AimAssistLevelClicked has no dot after "inputSignal", so a filter on "inputSignal."
        // passes it by. ChangeAdsConsent ends in "content" in its text; look for that word in
        // stored data.
        static inline constinit const MessageText Root{"inputSignal"},
            MenuSceneClicked{"inputSignal.menuScene.Clicked"}, GameSceneClicked{"inputSignal.gameScene.Clicked"},
            OptionsClicked{"inputSignal.options.Clicked"}, GunShopClicked{"inputSignal.gunShop.Clicked"},
            ClothesShopClicked{"inputSignal.clothesShop.Clicked"}, SkateShopClicked{"inputSignal.skateShop.Clicked"},
            ShowMainViewClicked{"inputSignal.show.mainView.Clicked"}, ShowMapClicked{"inputSignal.show.map.clicked"},
            ResumeClicked{"inputSignal.resume.clicked"}, ShopLeftClicked{"inputSignal.shop.left.clicked"},
            ShopRightClicked{"inputSignal.shop.right.clicked"}, ShopBuyClicked{"inputSignal.shop.buy.clicked"},
            ClothesKindClicked{"inputSignal.clothes.kind.clicked"},
            NextWeaponClicked{"inputSignal.next.weapon.clicked"},
            WeaponSelectionClicked{"inputSignal.weapon.selection.clicked"},
            SelectCharacterClicked{"inputSignal.select.character.clicked"},
            PlayerColorClicked{"inputSignal.player.color.clicked"},
            QualityLevelClicked{"inputSignal.quality.level.Clicked"}, DogShopClicked{"inputSignal.dogShop.clicked"},
            PurchaseScreenOpenClicked{"inputSignal.purchase.screen.open.clicked"},
            EnterVehicleShopClicked{"inputSignal.enter.vehicle.shop.clicked"},
            CharacterSelectorClicked{"inputSignal.shop.characterSelector.clicked"},
            ChangeAdsConsent{"inputSignal.change.ads.content"}, InputsRemapped{"inputSignal.inputs.remapped"},
            PromoCodeClicked{"inputSignal.promocode.clicked"}, EnterLootScene{"inputSignal.enter.lootScene"},
            AimAssistLevelClicked{"inputSignalaim.Assist.Level.clicked"},
            ResetMenuClicked{"inputSignal.reset.Menu.clicked"};
    };

    // QuealitySettingsChanged is spelled "game.quality.settings.changed" in its text, so name and
    // text need separate searches. AimAssistLevelChanged is a different message from the
    // AimAssistLevelClicked of InputSignal.
    struct Game {
        static inline constinit const MessageText Root{"game"}, SceneLoadingStarted{"game.scene.loading.started"},
            Message{"game.message"}, ShowPlayersGuide{"game.show.players.guide"},
            LowMemoryWarning{"game.low.memory.warning"}, QuealitySettingsChanged{"game.quality.settings.changed"},
            AimAssistLevelChanged{"game.aim.assist.level.changed"}, Initialized{"game.initialized"}, Run{"game.run"};
    };

    // PropertySaved is "cloud.cloud.data.changed", which shares no word with its name.
    // SaveCloudData is "cloud.save.cloud.data", so the two are easily mixed up when reading texts
    // alone.
    struct Cloud {
        // Confirming and refusing are two messages, not one with a flag:
        // "cloud.confirm.cloud.data" and "cloud.not.confirm.cloud.data". The first is not
        // contained in the second as a whole, because "not" stands after the first dot.
        static inline constinit const MessageText Root{"cloud"}, DataLoaded{"cloud.data.loaded"},
            Deactivated{"cloud.deactivated"}, ActivationRequest{"cloud.activation.request"},
            SaveCloudData{"cloud.save.cloud.data"}, PropertySaved{"cloud.cloud.data.changed"},
            ShowCloudResolveView{"cloud.show.resolve.view"}, NotConfirmCloudData{"cloud.not.confirm.cloud.data"},
            ConfirmCloudData{"cloud.confirm.cloud.data"}, TrySynchronize{"cloud.try.synchronize"},
            ResolveDataCompleted{"cloud.resolve.data.completed"};
    };

    // The subject is in lower case throughout, "nintendoswitch", unlike the group's name.
    struct NintendoSwitch {
        static inline constinit const MessageText Root{"nintendoswitch"}, SaveData{"nintendoswitch.save.data"};
    };

    // Four texts have a dot after "hairDressing" and four have none. A filter on "hairDressing."
    // finds CustomerFinished but not GameCompleted; one on "hairDressing" finds both.
    struct HairDressing {
        // CustomerCutted and CustomerStartCutting differ only at the very end of their texts,
        // "customerCutted" against "customerCutting".
        static inline constinit const MessageText Root{"hairDressing"}, LoadLevel{"hairDressing.loadLevel"},
            ResultAccept{"hairDressing.resultAccept"}, ProgressDataChange{"hairDressing.progressDataChange"},
            CustomerFinished{"hairDressing.customerFinished"}, GameCompleted{"hairDressinggameCompleted"},
            ExitGameOnCompleted{"hairDressingexitGameOnCompleted"}, CustomerCutted{"hairDressingcustomerCutted"},
            CustomerStartCutting{"hairDressingcustomerCutting"};
    };

    // Root ends in a dot here, so Root followed by "spin" is already the text of Spin. With a Root
    // such as "job" the dot would have to be added.
    struct Roulette {
        static inline constinit const MessageText Root{"roulette."}, Spin{"roulette.spin"};
    };

    // The texts use the singular "casinoMiniGame", the group's name the plural.
    struct CasinoMiniGames {
        static inline constinit const MessageText Root{"casinoMiniGame."}, Exit{"casinoMiniGame.exit"};
    };

    // ExchangeMoney is plain "exchangeMoney" without the subject, so it is not found through Root,
    // and the bare text must stay unique among all groups.
    struct CurrencyExchange {
        static inline constinit const MessageText Root{"currencyExchange."}, ExchangeMoney{"exchangeMoney"};
    };

    // OnEnterButtonClick stands without the subject, while the other texts here begin with Root.
    // SpawnLootItemsDone is "lootSystem.dropItemsDone", with other words than its name.
    struct LootSystem {
        static inline constinit const MessageText Root{"lootSystem."}, OnEnterButtonClick{"onEnterButtonClick"},
            OpenBox{"lootSystem.openBox"}, SpawnLootItemsDone{"lootSystem.dropItemsDone"},
            ConfirmClick{"lootSystem.confirmClick"}, BackToShop{"lootSystem.backToShop"},
            LootItemSpawn{"lootSystem.lootItemSpawn"};
    };

    struct SpawnSystem {
        static inline constinit const MessageText Root{"spawnSystem."}, RegisterZone{"spawnSystem.registerZone"};
    };

    // The names go by card suits and the texts by shapes: spades is "circle", hearts is "square",
    // clubs is "triangle" and diamonds is "cross". Keep these pairs together when adding or moving
    // a line.
    struct DancingMiniGame {
        // Exit, ExitDancingPressed and ExitDancingScenePressed are three messages, and
        // "dancingMinigame.exit" begins all three texts, so they need a comparison of the whole
        // text. Deleting cached music takes two messages as well, the request and its
        // confirmation.
        static inline constinit const MessageText Root{"dancingMinigame."}, SpadesPress{"dancingMinigame.circle"},
            HeartsPress{"dancingMinigame.square"}, ClubsPress{"dancingMinigame.triangle"},
            DiamondsPress{"dancingMinigame.cross"}, MusicSelected{"dancingMinigame.musicSelected"},
            PlayMusicPressed{"dancingMinigame.playMusic"}, BuyMusicPressed{"dancingMinigame.buyMusic"},
            DownloadMusicPressed{"dancingMinigame.downloadMusic"},
            RefreshSongListPressed{"dancingMinigame.refreshSongList"},
            BackToMusicMenuPressed{"dancingMinigame.backToMusicMenu"},
            ExitDancingPressed{"dancingMinigame.exitDancing"},
            ExitDancingScenePressed{"dancingMinigame.exitDancingScene"},
            LeaveDancingPressed{"dancingMinigame.leaveDancing"}, DeleteCachedMusic{"dancingMinigame.deleteCachedMusic"},
            DeleteCachedMusicConfirmed{"dancingMinigame.deleteCachedMusicConfirmed"}, Exit{"dancingMinigame.exit"};
    };

    // The name ReloadBooster is singular, its text "reloadBoosters" plural.
    struct BoosterSystem {
        static inline constinit const MessageText Root{"boosterSystem."}, ReloadBooster{"boosterSystem.reloadBoosters"};
    };

    // Root ends in a dot and the other texts put a second one after it, so splitting
    // "progressTracker..debugReset" at dots gives an empty part in the middle.
    struct ProgressTracker {
        static inline constinit const MessageText Root{"progressTracker."},
            ShowProgressTrackerView{"progressTracker..showProgressTracker"}, DebugReset{"progressTracker..debugReset"},
            DebugChallengesReset{"progressTracker..debugChallengesReset"},
            DebugAdvanceTime{"progressTracker..debugAdvanceTime"};
    };

    struct DailyRewards {
        static inline constinit const MessageText Root{"dailyRewards"},
            ConsumeCountDown{"dailyRewards.consumeCountDown"};
    };

    // AddProgress exists in Achievements too; only the subject tells "challenges.addProgress" from
    // "achievements.addProgress".
    struct Challenges {
        static inline constinit const MessageText Root{"challenges"}, AddProgress{"challenges.addProgress"},
            AbandonChallenge{"challenges.abandonChallenge"}, ClaimChallenge{"challenges.claimChallenge"};
    };

    // ChallengesRefresh is "challengeTrack.challengesReset" in its text. This subject and
    // "challenges" share their first nine letters, so a filter on "challenge" takes in both
    // groups.
    struct ChallengeTrack {
        static inline constinit const MessageText Root{"challengeTrack"},
            MilestoneReached{"challengeTrack.milestoneReached"}, MilestoneClaimed{"challengeTrack.milestoneClaimed"},
            ChallengesRefresh{"challengeTrack.challengesReset"}, TrackExpired{"challengeTrack.trackExpired"};
    };

    struct Achievements {
        static inline constinit const MessageText Root{"achievements."}, AddProgress{"achievements.addProgress"},
            ShowAchievements{"achievements.showAchievements"};
    };

    struct Gifts {
        static inline constinit const MessageText Root{"gifts."}, CheckGifts{"gifts.checkGifts"};
    };

    // The text shortens the name: "aerialMinigames.showView" does not repeat the subject after the
    // dot. AirTracks and Wingsuit do the same.
    struct AerialMinigames {
        static inline constinit const MessageText Root{"aerialMinigames."},
            ShowAerialMinigamesView{"aerialMinigames.showView"};
    };

    // Much of this group has a twin of the same name in Wingsuit, such as StartClicked,
    // SelectionChanged and TrackFinished. The subject in the text keeps the two activities apart.
    struct AirTracks {
        static inline constinit const MessageText Root{"airTracks."}, ShowAirTracksView{"airTracks.showView"},
            ShowAirTracksSelectionView{"airTracks.showSelectionView"}, SelectionChanged{"airTracks.selectionChanged"},
            NextClicked{"airTracks.nextClicked"}, PreviousClicked{"airTracks.previousClicked"},
            StartClicked{"airTracks.startClicked"}, BackClicked{"airTracks.backClicked"},
            ExitClicked{"airTracks.exitClicked"}, Respawn{"airTracks.respawn"}, TrackFinished{"airTracks.finished"},
            StartCountingTime{"airTracks.startCountingTime"}, SaveTime{"airTracks.saveTime"},
            ResetTime{"airTracks.resetTime"}, ShowCheckpointSkip{"airTracks.showCheckpointSkip"},
            CheckpointSkipped{"airTracks.checkpointSkipped"};
    };

    // Wipeout is "wingsuit.playerKilled" in its text. "wingsuit.showResult" is also the beginning
    // of "wingsuit.showResultView", so ShowResult and ShowWingsuitResultView need a comparison of
    // the whole text.
    struct Wingsuit {
        static inline constinit const MessageText Root{"wingsuit."}, ShowWingsuitView{"wingsuit.showView"},
            ShowWingsuitSelectionView{"wingsuit.showSelectionView"}, ShowWingsuitResultView{"wingsuit.showResultView"},
            NextWingsuitClicked{"wingsuit.nextWingsuitClicked"},
            PreviousWingsuitClicked{"wingsuit.previousWingsuitClicked"}, NextTrackClicked{"wingsuit.nextTrackClicked"},
            PreviousTrackClicked{"wingsuit.previousTrackClicked"}, SelectionChanged{"wingsuit.selectionChanged"},
            StartClicked{"wingsuit.startClicked"}, BackClicked{"wingsuit.backClicked"},
            ExitClicked{"wingsuit.exitClicked"}, StartCountingTime{"wingsuit.startCountingTime"},
            Checkpoint{"wingsuit.checkpoint"}, TrackFinished{"wingsuit.finished"}, ShowResult{"wingsuit.showResult"},
            ResultAccept{"wingsuit.resultAccept"}, Wipeout{"wingsuit.playerKilled"},
            OutOfBounds{"wingsuit.outOfBounds"};
    };

    // A filter on "game" takes in this group as well as Game, and one on "game." only the latter.
    // Both messages here end in a part with a capital, as in "gameEvents.cameras.Stop".
    struct GameEvents {
        static inline constinit const MessageText Root{"gameEvents."}, GeneratorCheck{"gameEvents.generator.Check"},
            StopAllCamerasAnimations{"gameEvents.cameras.Stop"};
    };

    struct DialogView {
        static inline constinit const MessageText Root{"dialogView."}, ShowDialogView{"dialogView.showDialogView"},
            ShowOkDialogView{"dialogView.showOkDialogView"};
    };

    // OfferView is the bare text "offerView", the only one here without "atm." in front.
    struct ATM {
        static inline constinit const MessageText Root{"atm."}, OfferView{"offerView"},
            HackingTypeOfferView{"atm.hackingTypeOfferView"}, InvestmentTypesOfferView{"atm.investmentTypesOfferView"},
            Withdrawed{"atm.withdrawed"}, Deposited{"atm.deposited"};
    };

    // The Root of Vehicle, "vehicle", is also the beginning of "vehiclesShop."; a filter for
    // vehicles needs the dot to leave this group out.
    struct VehiclesShop {
        static inline constinit const MessageText Root{"vehiclesShop."}, Show{"vehiclesShop.show"};
    };

    struct Lockpicking {
        static inline constinit const MessageText Root{"lockpicking"}, Completed{"lockpicking.completed"},
            Show{"lockpicking.show"};
    };

    struct Boss {
        static inline constinit const MessageText Root{"boss"}, Died{"boss.died"}, Spawned{"boss.spawned"};
    };

    // The subject is "mobileshop" in lower case, though the group's name has a capital in the
    // middle.
    struct MobileShop {
        static inline constinit const MessageText Root{"mobileshop"}, WeaponBought{"mobileshop.weapon.bought"},
            Closed{"mobileshop.closed"};
    };

    struct PrisonFightClub {
        static inline constinit const MessageText Root{"prisonFightClub"}, BackToMenu{"prisonFightClub.backToMenu"},
            ResetTournament{"prisonFightClub.resetTournament"},
            UnsubscribeRespawn{"prisonFightClub.unsubscribeRespawn"}, EntranceDone{"prisonFightClub.entranceDone"},
            RefreshRank{"prisonFightClub.refreshRank"}, IntroStarted{"prisonFightClub.introStarted"};
    };

    struct EnemyPooler {
        static inline constinit const MessageText Root{"enemyPooler"}, OnAwake{"enemyPooler.onAwake"};
    };

    // OpenAnimalList is "farming.animalListShow", while OpenFarmingShop and OpenFieldsList keep
    // the word order of their names.
    struct Farming {
        static inline constinit const MessageText Root{"farming"}, ActiveFieldChanged{"farming.activeFieldChanged"},
            ActiveEnclosureChanged{"farming.activeEnclosureChanged"},
            FieldProgressChanged{"farming.fieldProgressChanged"}, FieldStateUpdated{"farming.fieldStateUpdated"},
            ShopItemBought{"farming.shopItemBought"}, NewFieldCreated{"farming.newFieldCreated"},
            NewEnclosureCreated{"farming.newEnclosureCreated"}, EnclosureDestroyed{"farming.enclosureDestroyed"},
            CropHarvested{"farming.cropHarvested"}, NewNotiffication{"farming.newNotiffication"},
            MarkSilos{"farming.markSilos"}, UnMarkSilos{"farming.unMarkSilos"},
            OpenAnimalList{"farming.animalListShow"}, AdSkippedWaiting{"farming.adSkippedWaiting"},
            FarmlandsEnter{"farming.farmlandsEnter"}, FarmlandsLeave{"farming.farmlandsLeave"},
            FieldLeave{"farming.fieldLeave"}, OpenFarmingShop{"farming.openFarmingShop"},
            OpenFieldsList{"farming.openFieldsList"};
    };

    // Died has the text "animal.animal", so a search for texts that end in "died" does not find
    // it. The other messages mirror those of Dog.
    struct Animal {
        static inline constinit const MessageText Root{"animal"}, Died{"animal.animal"},
            ReviveOffer{"animal.revive.offer"}, Revived{"animal.revived"}, LevelUp{"animal.levelup"};
    };

    // TutorialDialogClosing and TutorialDialogClosed are two messages, and so are the start and
    // the completion of the intro camera; each needs its own subscription.
    struct Tutorials {
        static inline constinit const MessageText Root{"tutorials"}, ShowTutorialView{"tutorials.showTutorialView"},
            CloseTutorialView{"tutorials.closeTutorialView"}, MarkVehicleToBuy{"tutorials.markVehicleToBuy"},
            SelectPistolPrimary{"tutorials.selectPistolPrimary"},
            SelectPistolSecondary{"tutorials.selectPistolSecondary"}, SkipTutorial{"tutorials.skipTutorial"},
            InputActionUsed{"tutorials.inputActionUsed"}, TutorialDialogClosing{"tutorials.tutorialDialogClosing"},
            TutorialDialogClosed{"tutorials.tutorialDialogClosed"},
            TutorialIntroCameratStart{"tutorials.tutorialIntroCameratStart"},
            TutorialIntroCameraCompleted{"tutorials.tutorialIntroCameraCompleted"},
            TutorialViewActivated{"tutorials.tutorialViewActivated"},
            TutorialViewDeactivated{"tutorials.tutorialViewDeactivated"};
    };

    // The last part begins with "on" in these texts, as in "boringGame.onMine", except for
    // ActivateTutorialButton, which is split at dots instead.
    struct BoringGame {
        static inline constinit const MessageText Root{"boringGame"}, Mine{"boringGame.onMine"},
            Collapse{"boringGame.onCollapse"}, Revive{"boringGame.onRevive"},
            ContractConsume{"boringGame.onContractConsume"}, CooldownConsume{"boringGame.onCooldownConsume"},
            ContractEnd{"boringGame.onContractEnd"}, ShowTutorial{"boringGame.onShowTutorial"},
            TutorialHideBlast{"boringGame.onTutorialHideBlast"}, TutorialHideHire{"boringGame.onTutorialHideHire"},
            TutorialSell{"boringGame.onTutorialSell"}, TutorialHideSell{"boringGame.onTutorialHideSell"},
            TutorialComplete{"boringGame.onTutorialComplete"},
            ActivateTutorialButton{"boringGame.activate.tutorial.button"};
    };

    struct Drones {
        static inline constinit const MessageText Root{"drones"}, TakeCameraPhoto{"drones.takeCameraPhoto"},
            ExitDrone{"drones.exitDrone"};
    };

    // Activated and Deactivate are "minimap.register" and "minimap.unregister", so the pair is
    // easier to see in the texts than in the names.
    struct Minimap {
        static inline constinit const MessageText Root{"minimap"}, Activated{"minimap.register"},
            Deactivate{"minimap.unregister"};
    };

    struct Options {
        static inline constinit const MessageText Root{"options"}, ShadowEnabled{"options.shadow.enabled"};
    };

    struct Crime {
        static inline constinit const MessageText Root{"crime"}, Removed{"crime.removed"}, Commited{"crime.commited"};
    };

    struct Exoskeletons {
        static inline constinit const MessageText Root{"exoskeletons"}, ActivateLegs{"exoskeletons.activate.legs"},
            DeactivateLegs{"exoskeletons.deactivate.legs"};
    };

    struct Noise {
        static inline constinit const MessageText Root{"noise"}, Occurred{"noise.occurred"};
    };

    // The group's name is singular, its texts begin with the plural "worldEvents".
    struct WorldEvent {
        static inline constinit const MessageText Root{"worldEvents"},
            PersonHitByVehicle{"worldEvents.person.hit.by.vehicle"},
            PersonKilledByAbility{"worldEvents.person.killed.by.ability"};
    };
};

}
