using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Profiles;

namespace Quillfern.Game.Profiles;

/// <param name="Page">The name of the page that is open at first. Empty for the first page.</param>
public sealed record OwnProfile(Text Page = default) : IPopupArguments<ProfilePopup>;

/// <summary>Shows the user's own profile.</summary>
public sealed class ProfilePopup : BasePopup<OwnProfile>
{
    /// <summary>
    /// Seconds after which the pages show what is known, even if the server hasn't sent the latest statistics.
    /// </summary>
    private const float LONGEST_WAIT = 2;

    /// <summary>The last profile that the server has sent. Null until it has answered.</summary>
    private PlayerProfile? m_ServerProfile;

    /// <summary>The pages, or a spinner until the latest statistics are there.</summary>
    private Node m_Pages = new();

    private static UserInformation User => UserManager.Instance.Information;

    protected override IEnumerable<IEvent> Follows =>
        [UserEvents.OnLevelChanged, UserEvents.OnExperienceChanged, LeagueEvents.OnLeagueUpdated, LeagueEvents.OnDataProcessed, ItemEvents.OnNewItemsAcquired];

    /// <summary>Whether a balloon is open. Most balloons are only created by a press, so a redrawn profile wouldn't have them.</summary>
    protected override bool IsBeingRead => Find<InfoBalloon>().Any(static balloon => balloon.Active);

    protected override Node Build()
    {
        if (m_ServerProfile?.UserId != User.UserID) m_ServerProfile = null;
        var profile = OwnData();
        var isWaiting = IsRedrawn ? IsWaiting : ExternalCommunicationManager.Instance.TokenIsSet;
        return new PopupPanel(Text.Key("YOUR_PROFILE"), Hide)
        {
            Size = new Vector2(1440, 860),
            Y = -12,
            // The left side is added last, so that its explanations appear above the pages.
            Content =
            {
                (m_Pages = new Node { Position = new Vector2(218, -3), Content = { isWaiting ? new Loader(120) : new ProfilePages(profile, Arguments.Page) } }),
                new ProfileAbout(profile, End()) { Position = new Vector2(-468, -3) },
            },
        };
    }

    /// <summary>Returns the user's profile. The game knows newer data about them than the server has sent.</summary>
    private PlayerProfile OwnData() => (m_ServerProfile ?? new() { Statistics = UserManager.Instance.Statistics }) with
    {
        UserId = User.UserID,
        Name = User.Name,
        Level = User.Level,
        Chips = User.Chips,
        CreationDate = User.CreationDate,
        League = LeagueManager.Instance is { LeaguesAvailable: true } leagues ? leagues.Data.Place : null,
    };

    private bool IsWaiting => m_Pages.Children is [Loader];

    /// <summary>Requests the latest statistics, since the known ones may be some hands old.</summary>
    protected override async void OnShown()
    {
        Hear(FriendsManager.Instance.OnFriendListUpdated, CountFriends);
        if (!IsWaiting) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetProfile { UserId = (int)User.UserID });
        if (IsDestroyed) return;
        if (reply.IsResult(out var result)) m_ServerProfile = PlayerProfile.Of(result);
        // The popup may still be sliding in, and would only be redrawn after that.
        ShowPages();
        Redraw();
    }

    protected override void OnAppeared()
    {
        if (IsWaiting) this.DelayedAction(ShowPages, LONGEST_WAIT);
    }

    private void CountFriends()
    {
        var friends = FriendsManager.Instance.GetFriendList().Count;
        if (m_ServerProfile is not { Friends: { } known } || known == friends) return;
        m_ServerProfile = m_ServerProfile with { Friends = friends };
        Redraw();
    }

    private void ShowPages()
    {
        if (!IsWaiting) return;
        m_Pages.Clear();
        m_Pages.Add(new ProfilePages(OwnData(), Arguments.Page));
    }

    private static Node End()
    {
        var end = new Node { Level() };
        if (FriendsManager.Instance.ReferrerKey.Length == 0) return end;
        var code = FriendCode.InWell();
        code.Y = -300;
        end.Add(code);
        return end;
    }

    /// <summary>Shows the progress to the next level and the reward for it.</summary>
    private static Node Level()
    {
        var level = new Node { Y = -150 };
        if (LevelManager.Instance.GetLevelData(User.Level) is not { ExperienceNeeded: > 0 } data) return level;
        var isLast = LevelManager.Instance.IsHighest(User.Level);
        var bar = new ProgressBar(344) { ShowsText = false };
        Fill();
        bar.Hear(TimeEvents.OnSecondPassed, Fill);
        level.Add(bar);
        var booster = BoosterClock.OfExperience();
        booster.X = -52;
        level.Add(booster);
        level.Add(new Label(Text.Key("LEVEL_X", ("LEVEL", (User.Level + (isLast ? 0 : 1)).ToString(CultureInfo.InvariantCulture))), TextLook.DarkBold, 24)
        { Pivot = Anchors.Left, Position = new Vector2(-172, 34) });
        var experience = Amounts.Written(User.GetExperience()) + " / " + Amounts.Written(data.ExperienceNeeded);
        level.Add(new Label(isLast ? Text.Key("HIGHEST_LEVEL") : experience, TextLook.Faint, 22)
        {
            Pivot = Anchors.Right,
            Position = new Vector2(172, 34),
            MaxWidth = 230,
        });
        if (isLast || data.Rewards is not [var reward, ..]) return level;
        var waits = data.Chips > 0 ? Text.Key("X_CHIPS_WAIT_THERE", ("AMOUNT", Amounts.Written(data.Chips)))
            : Text.Key("X_WAITS_THERE", ("NAME", RewardType.Of(reward).Name));
        level.Add(new Image("icons/gift", 48) { Position = new Vector2(-146, -56) });
        if (NextTable is not { } opens)
        {
            level.Add(new Label(waits, TextLook.Faint, 22)
            { Pivot = Anchors.Left, Position = new Vector2(-112, -56), MaxWidth = 284, Wraps = true, LineHeight = 1.15f });
            return level;
        }
        level.Add(new Label(waits, TextLook.Faint, 22) { Pivot = Anchors.Left, Position = new Vector2(-112, -43), MaxWidth = 284 });
        level.Add(new Label(Text.Key("X_OPENS_THERE", ("NAME", TableFacts.NameOf(opens))), TextLook.DarkBold, 22)
        {
            Name = "OpensNext",
            Pivot = Anchors.Left,
            Position = new Vector2(-112, -71),
            MaxWidth = 284,
        });
        return level;

        // As at the table, the bar has another colour while a booster multiplies the player's experience.
        void Fill()
        {
            bar.FillPicture = BoostersManager.HasInstance && BoostersManager.Instance.ExperienceMultiplierActive
                ? "ui/progress_fill_ember" : "ui/progress_fill_fern";
            bar.SetProgress(User.GetExperience(), isLast ? 0 : data.ExperienceNeeded);
        }
    }

    /// <summary>A type of cup that the next level unlocks. Null if there is none.</summary>
    private static Tournament? NextTable => TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo)
        .Concat(TournamentManager.Instance.GetTournamentsByType(TournamentType.SpinAndPlay))
        .FirstOrDefault(static table =>
            table.Template.Level == User.Level + 1 && !table.Template.IsGameEvent && !User.UnlockedTournaments.Contains(table.SaloonId));
}
