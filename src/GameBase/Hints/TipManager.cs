using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Lessons;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Tower;

namespace Quillfern.GameBase.Hints;

/// <summary>
/// Shows Mr Halvestra's tips, and welcomes new players. A tip that the player has read is shown again only if they ask for it.
/// </summary>
public sealed class TipManager : PlayerManager<TipManager>
{
    private const int LEVEL_WITHOUT_INTRODUCTIONS = 6;

    private IDisposable? m_StartChips, m_Queue;
    private bool m_IsNewcomerExpected;

    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>Whether the player has already read the tip, or doesn't need it.</summary>
    public static bool IsKnown(TipId id) => SaveAndLoadProxy.Instance.LoadInt(KeyOf(id)) == 1;

    /// <summary>Counts tips as read, since the player doesn't need them.</summary>
    public static void Skip(params ReadOnlySpan<TipId> ids)
    {
        foreach (var id in ids) SaveAndLoadProxy.Instance.SaveInt(KeyOf(id), 1);
    }

    /// <summary>Shows a tip, unless the player has already read it.</summary>
    /// <param name="force">Whether to show the tip in any case, because the player has asked for it.</param>
    /// <returns>Whether the tip is shown.</returns>
    public bool ShowTip(TipId id, bool force = false)
    {
        if (!force && IsKnown(id)) return false;
        PopupManager.Instance.Show(force ? PutUnder(CreateTipObject(id)) with { IsAsked = true } : CreateTipObject(id));
        return true;
    }

    /// <summary>
    /// Explains a popup that the player sees for the first time. If it is the player's turn at a table, the explanation is left out, and
    /// shown when the popup opens the next time.
    /// </summary>
    public void Introduce(BasePopup popup)
    {
        if (popup is not IIntroduced { Introduction: { } tip } || IsKnown(tip) || !Attention.IsFreeFor(Unasked.Introduction)) return;
        PopupManager.Instance.Show(PutUnder(CreateTipObject(tip)) with { Window = popup });
    }

    /// <summary>Moves a short explanation of an open window to the lower edge, so that the player sees what it is about.</summary>
    private static TipObject PutUnder(TipObject tip) =>
        tip is { Place: HostPlace.Front, IsLong: false, FirstButton: null } ? tip with { Place = HostPlace.Under } : tip;

    protected override void OnCreate()
    {
        Hear(GameEvents.OnGameDataProcessed, Prepare);
        Hear(Stage.Current.Scenes.Loaded, ClearLobby);
        Hear(LoadEvents.OnMainFadeOutCompleted, Welcome);
        Hear(TipEvents.OnTipShown, MarkAsKnown);
        Hear(PopupEvents.OnPopupOpened, Introduce);
    }

    private static string KeyOf(TipId id) => $"TIP_{id}";

    /// <summary>
    /// Prepares the welcome of a new player. Their first chips are held back, so that they can watch the counter rise. For all other
    /// players, the tips of the welcome count as read.
    /// </summary>
    private void Prepare()
    {
        foreach (var id in (TipId[])[TipId.Intro1, TipId.Intro2, TipId.TutorialIntroQuestion])
            SaveAndLoadProxy.Instance.SaveInt(KeyOf(id), User.NeedsTutorial ? 0 : 1);
        // From this level on, players already know the tables.
        if (User.Level >= LEVEL_WITHOUT_INTRODUCTIONS) Skip(TipId.SitNGoIntro, TipId.CashGameIntro, TipId.SpinAndPlayIntro);
        if (!User.NeedsTutorial) return;
        m_IsNewcomerExpected = true;
        m_StartChips = Wallet.Instance.Hold(User.StartChips);
        m_Queue = PopupManager.Instance.HoldQueue();
    }

    /// <summary>Hides the cards of the games before a new player sees the lobby for the first time.</summary>
    private void ClearLobby(string scene)
    {
        if (m_IsNewcomerExpected && scene == SceneNames.MAIN_SCENE) HubEvents.OnCardsHeldBack.Raise();
    }

    private void Welcome()
    {
        if (!User.NeedsTutorial) return;
        m_IsNewcomerExpected = false;
        if (Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE)
        {
            ShowTip(TipId.Intro1);
            ShowTip(TipId.Intro2);
            return;
        }
        // The player is at a table, where nobody is welcomed. Their first chips must be visible immediately.
        m_StartChips?.Dispose();
        m_Queue?.Dispose();
    }

    private void MarkAsKnown(TipId id)
    {
        var isFirst = !IsKnown(id);
        SaveAndLoadProxy.Instance.SaveInt(KeyOf(id), 1);
        // This tip follows the player's first roll. By then, they know the board, even if its explanation was left out.
        if (id == TipId.BoardwalkFirstRoll) SaveAndLoadProxy.Instance.SaveInt(KeyOf(TipId.BoardwalkIntro), 1);
        if (id == TipId.Intro2 && isFirst) EndIntro();
        else if (id == TipId.TutorialIntroQuestion) m_Queue?.Dispose();
    }

    private void EndIntro()
    {
        User.NeedsTutorial = false;
        _ = ExternalCommunicationManager.Instance.Ask(new EndTutorial());
        HubEvents.OnIntroDone.Raise();
        if (SoundManager.Instance.IsPlaying(SoundNames.THEME)) SoundManager.Instance.FadeInSound(SoundNames.THEME, 1);
        this.DelayedAction(OfferLessons, HubSelector.UNLOCK_SECONDS);
    }

    /// <summary>Offers the lessons to a new player, who has seen by now how the tables have opened.</summary>
    private void OfferLessons()
    {
        if (!DataPairManager.Instance.GetBool(LessonSettings.OFFERED_TO_NEWCOMERS) || !ShowTip(TipId.TutorialIntroQuestion)) m_Queue?.Dispose();
    }

    /// <summary>Creates a tip with a button for a help page. If that page doesn't exist, the tip has no buttons.</summary>
    private static TipObject WithPage(TipId id, string words, string page) =>
        !HelpshiftConfigManager.HasPage(page) ? new(id, Text.Key(words)) : new(id, Text.Key(words))
        {
            FirstButton = new(Text.Key("READ_MORE"), () => HelpshiftConfigManager.ShowPage(page)),
            SecondButton = new(Text.Key("OK"), static () => { }),
            EndsByPress = true,
        };

    /// <param name="dataPair">The data pair with the level that the player needs.</param>
    private static Text WithLevel(string words, string dataPair) => Text.Key(words, ("LEVEL", $"{DataPairManager.Instance.GetInt(dataPair, 0)}"));

    private TipObject CreateTipObject(TipId id) => id switch
    {
        TipId.Intro1 => new(id, Text.Key("TIP_INTRO_1"))
        {
            Title = Text.Key("WELCOME_REWARD"),
            Animation = "welcome",
            Gift = new Reward(RewardType.Chips, Text.Key("WELCOME_REWARD"), User.StartChips, m_StartChips) { From = new(300, -66) },
        },
        TipId.Intro2 => new(id, Text.Key("TIP_INTRO_2")) { Place = HostPlace.Below, Begun = static () => HubEvents.OnCardsDealt.Raise() },
        TipId.TutorialIntroQuestion => new(id, Text.Key("TIP_TUORIAL_INTRO_NO_FOLLOW_UP_QUESTION"))
        {
            FirstButton = new(Text.Key("LEARN_POKER"), static () => TipEvents.OnLessonsWanted.Raise()),
            SecondButton = new(Text.Key("EXPLORE_GAME"), static () => { }),
        },
        TipId.SitNGoIntro => new(id, Text.Key("TIP_SIT_N_GO_INTRO")),
        TipId.CashGameIntro => new(id, Text.Key("TIP_CASH_GAME_INTRO")),
        TipId.SpinAndPlayIntro => new(id, Text.Key("TIP_SPIN_AND_PLAY_INTRO")),
        TipId.SpecialSitNGoIntro => new(id, Text.Key("TIP_SPECIAL_SIT_N_GO_INTRO")),
        TipId.SpecialSatelliteSitNGoIntro => new(id, Text.Key("TIP_SPECIAL_SATELLITE_SIT_N_GO_INTRO")),
        TipId.SpecialSpinAndPlayIntro => new(id, Text.Key("TIP_SPECIAL_SPIN_AND_PLAY_INTRO")),
        TipId.SpecialSatelliteSpinAndPlayIntro => new(id, Text.Key("TIP_SPECIAL_SATELLITE_SPIN_AND_PLAY_INTRO")),
        TipId.BlackjackIntro => new(id, Text.Key("TIP_BLACKJACK_INTRO")),
        TipId.BoardwalkIntro => new(id, Text.Key("TIP_BOARDWALK_INTRO")) { Place = HostPlace.Across, Button = "RollButton" },
        TipId.BoardwalkFirstRoll => new(id, Text.Key("TIP_BOARDWALK_FIRST_ROLL")) { Place = HostPlace.Aside },
        TipId.BoardwalkUpgradeAvailable => new(id, Text.Key("TIP_BOARDWALK_UPGRADE_AVAILABLE")) { Place = HostPlace.Below, Button = "BuildButton" },
        TipId.BoardwalkFirstUpgrade => new(id, Text.Key("TIP_BOARDWALK_FIRST_UPGRADE")) { Place = HostPlace.Below, Animation = "cheer" },
        TipId.NotEnoughCardsMissions => new(id, Text.Key("TIP_MISSIONS_NOT_ENOUGH_CARDS")),
        TipId.NotEnoughCardsInventory => new(id, Text.Key("TIP_INVENTORY_NOT_ENOUGH_CARDS")),
        TipId.BoardwalkJackpotRoll => new(id, Text.Key("ROLL_FREE_BONUS_HELP")),
        TipId.Prestige => new(id, Text.Key("TIP_PRESTIGE")),
        TipId.VaultIntro => new(id, Text.Key("TIP_VAULT_INTRO")) { Place = HostPlace.BesidePanel },
        TipId.LuckyDiceIntro => new(id, Text.Key("TIP_LUCKY_DICE_INTRO")) { Place = HostPlace.BesidePanel },
        TipId.LuckyDiceLockedIntro => new(id, WithLevel("TIP_LUCKY_DICE_LOCKED_INTRO", LuckyDiceSettings.LEVEL)) { Place = HostPlace.BesidePanel },
        TipId.TowerIntro => new(id, Text.Key("TIP_TOWER_INTRO")) { Place = HostPlace.BesidePanel },
        TipId.TowerLockedIntro => new(id, WithLevel("TIP_TOWER_LOCKED_INTRO", TowerSettings.LEVEL)) { Place = HostPlace.BesidePanel },
        TipId.DailySpinningWheelIntroduction => new(id, Text.Key("TIP_DAILY_WHEEL_INTRO")) { Place = HostPlace.Below, Button = "SpinButton" },
        TipId.StampCardIntro => new(id, Text.Key("TIP_STAMPCARD_INTRO")) { Place = HostPlace.Below },
        TipId.CommunityJoinCommunity => new(id, Text.Key("TIP_JOIN_COMMUNITY")),
        TipId.SitNGoRing => new(id, Text.Key("TIP_SIT_N_GO_RING")),
        TipId.SitNGoTicket => new(id, Text.Key("TIP_SIT_N_GO_TICKET")),
        TipId.SpinAndPlayRing => new(id, Text.Key("TIP_SPIN_AND_PLAY_RING")),
        TipId.SpinAndPlayTicket => new(id, Text.Key("TIP_SPIN_AND_PLAY_TICKET")),
        TipId.CashGameBuyIn => new(id, Text.Key("TIP_CASH_GAME_BUYIN")),
        TipId.BlackjackBuyIn => new(id, Text.Key("TIP_BLACKJACK_BUYIN")),
        TipId.CashGameTable => new(id, Text.Key("TIP_CASH_GAME_TABLE")),
        TipId.LocalNotifications => new(id, Text.Key("TIP_LOCAL_NOTIFICATIONS")),
        TipId.MultiTable => new(id, Text.Key("TIP_MULTI_TABLE")),
        TipId.BlackjackExplanation => new(id, Text.Key("TIP_BLACKJACK_EXPLANATION_2")) { IsLong = true },
        TipId.SitNGo => new(id, Text.Key("TIP_SIT_N_GO")),
        TipId.SpinAndPlay => new(id, Text.Key("TIP_SPIN_AND_PLAY")),
        TipId.SpecialSitNGo => new(id, Text.Key("TIP_SPECIAL_SIT_N_GO")),
        TipId.SpecialSatelliteSitNGo => new(id, Text.Key("TIP_SPECIAL_SATELLITE_SIT_N_GO")),
        TipId.SpecialSpinAndPlay => new(id, Text.Key("TIP_SPECIAL_SPIN_AND_PLAY")),
        TipId.SpecialSatelliteSpinAndPlay => new(id, Text.Key("TIP_SPECIAL_SATELLITE_SPIN_AND_PLAY")),
        TipId.LeaguesPerks => new(id, Text.Key("TIP_LEAGUES_PERKS")),
        TipId.StampCard => new(id, Text.Key("TIP_STAMPCARD")),
        TipId.BuyOneOrAll => WithPage(id, "TIP_BUY_ONE_OR_ALL", HelpPages.BUY_ONE_OR_ALL),
        TipId.LimitedOffers => WithPage(id, "TIP_LIMITED_OFFERS", HelpPages.LIMITED_DEALS),
        TipId.RollingOffers => WithPage(id, "TIP_ROLLING_OFFERS", HelpPages.GIFT_TRAIN) with { IsLong = true },
        TipId.MansionHuntMissions => WithPage(id, "TIP_MANSION_HUNT_MISSIONS", HelpPages.HUNTS),
        TipId.EventCalendar => WithPage(id, "TIP_EVENT_CALENDAR", HelpPages.GIFT_CALENDAR) with { IsLong = true },
        TipId.TowerInfo => WithPage(id, "TIP_TOWER_INFO", HelpPages.TOWER) with { IsLong = true },
        TipId.FriendCode => new(id, Text.Key("TIP_FRIEND_CODE")),
        _ => new(id, Text.Key("TIP_TUTORIAL_COMPLETED")) { Animation = "cheer", Outfit = "mortarboard" },
    };
}
