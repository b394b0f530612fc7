using System.Numerics;
using System.Text.RegularExpressions;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Notices;
using Quillfern.Game.Start;
using Quillfern.Game.Tower;
using Quillfern.Game.Wheels;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Server.Purchases;

namespace Quillfern.Shared;

/// <summary>Plays the whole game by clicks, without a window and against the real server.</summary>
public abstract class GameTest : StageTest
{
    /// <summary>More popups than ever open by themselves, even if some of them ignore the first presses.</summary>
    private const int MOST_NEWS = 100;

    private int m_Starts;

    /// <summary>A popup that has just opened by itself and that the test doesn't want to see.</summary>
    private BasePopup? m_Unwanted;

    protected GameTest()
    {
        Server = new ServerInProcess(Clock);
        Clock.IsIdle = () => Server.IsIdle;
        if (OtherServer.IsWanted) OtherServer.Imitate(Server.Faults);
        PopupEvents.OnPopupOpened.Add(RecordUnwanted);
        GameEvents.OnRestart.Add(ExpectWheel);
    }

    protected ServerInProcess Server { get; }

    /// <summary>The addresses at which the game reaches the server.</summary>
    protected virtual BaseConfig Config => Server.Config;

    protected static UserInformation User => UserManager.Instance.Information;

    protected string SceneName => Stage.Scenes.Current;

    /// <summary>Whether the daily wheel has opened by itself since the last start of the game.</summary>
    protected bool HasWheelOpened { get; private set; }

    /// <summary>Whether the test wants to see how deluxe dice are introduced, and how Mr Halvestra hands over the first ones.</summary>
    protected bool IsShownDeluxeDice { get; set; }

    /// <summary>Starts the game as a double click on its icon would. The player's folder stays the same from one start to the next.</summary>
    /// <param name="elsewhere">Starts it on another computer, where nothing about the player is stored.</param>
    protected void StartGame(bool elsewhere = false)
    {
        if (Stage.Scenes.Current.Length > 0)
        {
            // The game ends only after the server's answers have arrived, since no real player is faster. Answers that the test holds back
            // never arrive, so the wait is limited.
            for (var left = 10f; IsAsking && left > 0; left -= 1 / 60f) Step();
            StartAnew(elsewhere);
        }
        HasWheelOpened = false;
        Stage.Thread.Post(() => _ = GameRoot.Start(Stage, Task.FromResult(Config)));
        Step();
        // The game's clock runs fast here, so two starts can log in at the same millisecond. The server would take these log-ins for one.
        ExternalCommunicationManager.Instance.SetMasterVariable("start", ++m_Starts);
    }

    protected override void Step()
    {
        base.Step();
        CloseUnwanted();
    }

    /// <summary>Whether the daily wheel is about to open by itself, and would then cover what the test clicks.</summary>
    private bool IsWheelDue => !HasWheelOpened && !PopupManager.Instance.IsAPopupOpen
        && SpinningWheelManager.Instance is { IsDailySpinnerAvailable: true, IsDailySpinnerActive: true };

    private void ExpectWheel() => HasWheelOpened = false;

    /// <summary>
    /// Records popups that <see cref="CloseUnwanted"/> has to close. Among them is the first wheel that opens after a start while the free spin
    /// is due. The test hasn't opened this one, since <see cref="UntilLobby"/> waits for it.
    /// </summary>
    private void RecordUnwanted(BasePopup popup)
    {
        if (!HasWheelOpened && popup is SpinningWheelPopup && SpinningWheelManager.Instance.IsDailySpinnerActive) HasWheelOpened = true;
        else if (IsShownDeluxeDice || popup is not (PaidDiceRollIntroductionPopup or TipPopup { Tip: TipId.BoardwalkPaidRollFreeItem })) return;
        m_Unwanted = popup;
    }

    /// <summary>
    /// Closes the daily wheel and the introduction of deluxe dice as soon as they have opened by themselves. They do so after each start until
    /// the wheel has been spun and the dice have been claimed, and would cover the lobby and the board in most tests.
    /// </summary>
    private void CloseUnwanted()
    {
        if (m_Unwanted is null) return;
        m_Unwanted.Hide();
        m_Unwanted = null;
        foreach (var popups in Stage.Root.Find<PopupLayer>()) popups.FinishLeaving();
    }

    /// <summary>Waits for a button to be visible, free and at rest, scrolls to it, and clicks it.</summary>
    protected void Click(string name)
    {
        var place = new Vector2(float.NaN);
        Until(() =>
        {
            var before = place;
            ScrollTo(name);
            place = PlaceOf(name);
            return Vector2.Distance(before, place) < 2;
        }, $"the button {name}", 20);
        ClickAt(place);
    }

    /// <summary>Holds a button down long enough for a long press.</summary>
    protected void Hold(string name)
    {
        Until(() => Reachable(name) is not null, $"the button {name}", 20);
        var place = PlaceOf(name);
        Stage.Pointer.Post(new InputEvent(InputKind.Move, place));
        Stage.Pointer.Post(new InputEvent(InputKind.Down, place) { Button = 1 });
        Wait(1.5f);
        Stage.Pointer.Post(new InputEvent(InputKind.Up, place) { Button = 1 });
        Step();
    }

    protected void ScrollTo(string name)
    {
        foreach (var list in Stage.Root.Find<ScrollView>().Where(static list => list is { IsVertical: true, IsActiveInTree: true }).ToArray())
        {
            var found = list.Find<Pressable>().FirstOrDefault(button => button.Name == name && button.IsActiveInTree);
            if (found is not null && !list.Shows(found)) list.JumpTo(found, 0.5f);
        }
    }

    /// <param name="link">The beginning of the link.</param>
    protected void ClickLink(Label text, string link)
    {
        for (var y = text.Box.Top; y > text.Box.Bottom; y -= 8)
            for (var x = text.Box.Left; x < text.Box.Right; x += 8)
                if (text.LinkAt(text.ToWorld(new(x, y)))?.StartsWith(link, StringComparison.OrdinalIgnoreCase) == true)
                {
                    ClickAt(Stage.Screen.ToPixels(text.ToWorld(new(x, y))));
                    return;
                }
        throw new InvalidOperationException($"There is no link {link} in {text.Shown}.");
    }

    /// <summary>Types into the text field of this name, or into the one inside a node of this name.</summary>
    protected void Fill(string name, string text)
    {
        Until(() => Line(name) is not null, $"the line {name}", 30);
        Line(name)!.Value = text;
    }

    private TextField? Line(string name) =>
        Stage.Root.Find<TextField>().FirstOrDefault(line => line.AnswersInput && (line.Name == name || line.Parent?.Name == name));

    /// <summary>Speeches of Mr Halvestra at the first visit to each place.</summary>
    private static readonly TipId[] m_Introductions =
    [
        TipId.BoardwalkIntro, TipId.BoardwalkFirstRoll, TipId.BoardwalkUpgradeAvailable, TipId.BoardwalkFirstUpgrade, TipId.VaultIntro, TipId.LuckyDiceIntro,
        TipId.LuckyDiceLockedIntro, TipId.TowerIntro, TipId.TowerLockedIntro, TipId.DailySpinningWheelIntroduction, TipId.StampCardIntro, TipId.CashGameIntro,
        TipId.BlackjackIntro, TipId.CommunityJoinCommunity,
        TipId.SpecialSitNGoIntro, TipId.SpecialSatelliteSitNGoIntro, TipId.SpecialSpinAndPlayIntro, TipId.SpecialSatelliteSpinAndPlayIntro,
    ];

    /// <summary>Takes a new player from the first screen to the lobby.</summary>
    /// <param name="knowsPlaces">See <see cref="LearnPlaces"/>.</param>
    protected void SignIn(bool knowsPlaces = true)
    {
        Click("GDPR_ACCEPT_ALL");
        Click("PlayAsGuestButton");
        UntilLobby();
        // Gives the player as much play money as they would have after some days.
        if (Server.Ask(static game => game.Features.Get<PurchasesFeature>()) is not null)
            Server.Switch($$"""{"switch":"store","userId":{{User.UserID}},"cents":1000}""");
        if (knowsPlaces) LearnPlaces();
    }

    /// <summary>Creates an e-mail account on the first screen.</summary>
    protected void SignUp(string address, string password)
    {
        Click("EmailRegisterButton");
        Fill("Email", address);
        Fill("Password", password);
        Click("SendButton");
    }

    /// <summary>Marks the speeches about all places as read.</summary>
    public static void LearnPlaces()
    {
        foreach (var tip in m_Introductions) SaveAndLoadProxy.Instance.SaveInt($"TIP_{tip}", 1);
        LuckyDiceManager.Instance.HasBeenShown = TowerManager.Instance.HasBeenShown = true;
    }

    /// <summary>Goes to a table and waits until the player has a seat there.</summary>
    protected void SitDownAt(TournamentRequest table)
    {
        TableStarter.Instance.StartTournament(table);
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
    }

    /// <summary>Starts the game, and seats the player and one villager at the cheapest cash table, where no hand begins yet.</summary>
    protected Tournament SitDownWithVillager()
    {
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0,"break":true}""");
        StartGame();
        SignIn();
        Server.Switch($$"""{"switch":"seat","userId":{{User.UserID}},"seatIndex":0}""");
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        SitDownAt(new(table, table.MinBuyin));
        return table;
    }

    /// <summary>Cuts the player's connections, and waits until the table on the screen has a new one.</summary>
    protected void LoseConnection()
    {
        var game = GamesController.Instance.Active!;
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => game.IsInterrupted, "the lost connection", 10);
        Until(() => !game.IsInterrupted, "the new connection", 20);
        Assert.Same(game, GamesController.Instance.Active);
    }

    /// <summary>Waits until the player's social connection has reached the server.</summary>
    protected void UntilOnline() =>
        Until(() => Server.Ask(game => game.Features.Get<Quillfern.Server.Social.SocialFeature>()!.Line.IsOnline((int)User.UserID)), "the social connection", 10);

    /// <summary>Waits until the loading screen has gone and the lobby is visible.</summary>
    protected void UntilLobby()
    {
        var isSeen = false;
        LoadEvents.OnMainFadeOutCompleted.Add(See);
        Until(() => isSeen, "the lobby", 30);
        LoadEvents.OnMainFadeOutCompleted.Remove(See);
        Assert.Equal(SceneNames.MAIN_SCENE, SceneName);
        // The answer about the player's present state would change what the test does next.
        for (var left = 5f; left > 0 && SocialLayerManager.HasInstance
            && (!SocialLayerManager.Instance.IsUserConnectedToZone || IsAsking || IsWheelDue); left -= 1 / 60f) Step();

        void See() => isSeen = true;
    }

    /// <summary>Closes all news and offers that open by themselves when a player reaches the lobby.</summary>
    protected void PutNewsAway()
    {
        var (quiet, closed) = (0f, 0);
        while (quiet < 3)
        {
            Until(() => !IsAsking, "the server's answers", 20);
            Wait(0.5f);
            quiet += 0.5f;
            if (PopupManager.Instance.Top is not { } news) continue;
            Assert.True(closed++ < MOST_NEWS, $"{news.Name} can't be closed.");
            if (!news.Dismiss()) Key(Engine.Input.Key.Space);
            quiet = 0;
        }
    }

    /// <summary>Deletes the letters in the letter box, so that no help for players without chips leads to the gifts in them.</summary>
    protected void DeleteLetters()
    {
        foreach (var letter in ServerNotices.Instance.All) _ = ServerNotices.Instance.PutAway(letter);
        Until(() => ServerNotices.Instance.All.Count == 0, "the empty letter box", 20);
    }

    /// <summary>Moves the time on the server, and in the game, which would otherwise learn of it with the next answer.</summary>
    protected void PassTime(long seconds)
    {
        Server.Switch($$"""{"switch":"clock","forwardSeconds":{{seconds}}}""");
        TimeManager.Instance.ServerTime += seconds * 1000.0;
    }

    /// <summary>Whether this text is visible somewhere.</summary>
    protected bool Shows(string text) =>
        Stage.Root.Find<Label>().Any(label => label is { IsActiveInTree: true } && label.Shown.Contains(text, StringComparison.Ordinal));

    /// <summary>Whether the text of this key can be seen, whatever its parameters are.</summary>
    protected bool ShowsKey(string key)
    {
        var longest = Regex.Split(LanguageManager.GetTranslation(key), @"\{\[\w+\]\}|<[^>]*>").MaxBy(static part => part.Length)!.Trim();
        return Stage.Root.Find<Label>().Any(label => label.IsActiveInTree && label.Shown.Replace('\n', ' ').Contains(longest, StringComparison.Ordinal));
    }

    /// <summary>Returns the button of this name, if it can be pressed now.</summary>
    protected Pressable? Reachable(string name) => Stage.Root.Find<Pressable>().FirstOrDefault(button =>
        button.Name == name && button is { IsReady: true, AnswersInput: true } && IsOrHolds(button, Stage.At(button.ToWorld(button.Box.Centre)))
        && !Stage.Pointer.IsTooSoon(button.ToWorld(button.Box.Centre)));

    /// <summary>Returns the button's place in pixels; NaN while it can't be pressed.</summary>
    protected Vector2 PlaceOf(string name) => Reachable(name) is { } button ? Stage.Screen.ToPixels(button.ToWorld(button.Box.Centre)) : new Vector2(float.NaN);

    private static bool IsOrHolds(Node button, Node? met)
    {
        for (; met is not null; met = met.Parent)
            if (met == button) return true;
        return false;
    }

    public override void Dispose()
    {
        PopupEvents.OnPopupOpened.Remove(RecordUnwanted);
        GameEvents.OnRestart.Remove(ExpectWheel);
        base.Dispose();
        Server.Dispose();
        GC.SuppressFinalize(this);
    }
}
