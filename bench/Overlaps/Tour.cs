using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Community;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Shared;
using Quillfern.Shared.Play;

namespace Quillfern.Overlaps;

/// <summary>
/// Signs in as a new player, who then gets something for every window. Opens each window of the lobby once, by its buttons where there are any, and
/// sits down at each kind of table.
/// </summary>
internal sealed class Tour
{
    private const string MENU = "MenuButton";
    private const float LOOK_SECONDS = 3, QUIET_SECONDS = 2, TABLE_SECONDS = 25;

    /// <summary>Buttons that end the game or the player's visit.</summary>
    private static readonly string[] m_LeftAlone = ["door", "logout", "CloseMenuButton"];

    private readonly Stage m_Stage;
    private readonly ServerInProcess m_Server;
    private readonly Action? m_End;
    private bool m_IsLooking;

    /// <param name="end">Ends the game after the tour. Null if the player only signs in, for somebody else to play on.</param>
    public Tour(Stage stage, ServerInProcess server, Action? end)
    {
        (m_Stage, m_Server, m_End) = (stage, server, end);
        stage.Thread.Post(Walk);
    }

    public Covers Covers { get; } = new();

    /// <summary>Called after each frame.</summary>
    public void LookAtFrame()
    {
        if (m_IsLooking) Covers.Look(m_Stage);
    }

    private async void Walk()
    {
        try
        {
            await SignIn();
            if (m_End is null)
            {
                Console.WriteLine("ready");
                return;
            }
            foreach (var button in Buttons(m_Stage.Root.Find<LobbyHub>().Single()))
                foreach (var tile in await Visit(button)) await Visit(button, tile);
            await Press(MENU);
            await Waits.WaitForSeconds(1);
            var lines = PopupManager.Instance.Top is { } menu ? Buttons(menu) : [];
            await Close();
            foreach (var line in lines) await Visit(MENU, line);
            foreach (var (name, open) in HiddenWindows.All) await Visit(name, open);
            // The player can't leave a cup that has begun, so the cups come last.
            foreach (var table in TournamentManager.Instance.Tournaments.Where(static table => !table.Locked && TournamentManager.IsOpenNow(table))
                .DistinctBy(static table => (table.Type, table.Template.SeatCount)).OrderBy(static table => table.Type is not (TournamentType.CashGame or TournamentType.Blackjack)).ToArray())
                await SitDown(table);
        }
        catch (Exception fault)
        {
            Console.WriteLine(fault);
        }
        finally
        {
            m_End?.Invoke();
        }
    }

    private async Task SignIn()
    {
        var isInLobby = false;
        LoadEvents.OnMainFadeOutCompleted.Add(() => isInLobby = true);
        await Press("GDPR_ACCEPT_ALL");
        await Press("PlayAsGuestButton");
        await Waits.WaitUntil(() => isInLobby);
        GameTest.LearnPlaces();
        Possessions.Give(m_Server, UserManager.Instance.Information.UserID);
        isInLobby = false;
        ApplicationManager.Instance.RestartGame();
        await Waits.WaitUntil(() => isInLobby);
        await Close();
        PopupManager.Instance.Show(new CommunityToSee(Possessions.FindClub(m_Server)));
        await Press("JoinClubButton");
        await Close();
    }

    /// <returns>The tiles that have unfolded beside the last button.</returns>
    private async Task<string[]> Visit(params string[] way)
    {
        foreach (var button in way)
            if (!await Press(button)) break;
        await Look(string.Join(" > ", way), LOOK_SECONDS);
        string[] tiles = [.. m_Stage.Root.Find<PlaceTiles>().SelectMany(Buttons)];
        await Close();
        return tiles;
    }

    private async Task Visit(string name, Action open)
    {
        try
        {
            open();
        }
        catch (Exception missing) when (missing is InvalidOperationException or ArgumentOutOfRangeException)
        {
            Console.WriteLine($"{name}: the server has sent nothing for it");
        }
        await Look(name, LOOK_SECONDS);
        await Close();
    }

    private async Task SitDown(Tournament table)
    {
        TableStarter.Instance.StartTournament(new(table, table.MinBuyin));
        await Look($"{table.Type} with {table.Template.SeatCount} seats", TABLE_SECONDS);
        foreach (var game in GamesController.Instance.Games.ToArray()) game.RequestLeave();
        var latest = new Seconds(TABLE_SECONDS);
        await Waits.WaitUntil(() => SceneLoadManager.Instance.CurrentSceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying || latest.IsOver());
        await Close();
    }

    private async Task Look(string window, float seconds)
    {
        m_IsLooking = true;
        await Waits.WaitForSeconds(seconds);
        m_IsLooking = false;
        Covers.Print(window);
    }

    /// <summary>Closes all tiles and popups, also those that open by themselves meanwhile.</summary>
    private async Task Close()
    {
        foreach (var tiles in m_Stage.Root.Find<PlaceTiles>()) tiles.Shut();
        for (var quiet = 0f; quiet < QUIET_SECONDS; quiet += 0.25f)
        {
            await Waits.WaitForSeconds(0.25f);
            if (PopupManager.Instance.Top is not { } open) continue;
            quiet = 0;
            if (open.Dismiss()) continue;
            // Words of welcome can't be closed. They end by an answer or by a press anywhere.
            if (Buttons(open) is [.., var answer]) await Press(answer);
            else Click(Vector2.Zero);
        }
    }

    private static string[] Buttons(Node place) =>
        [.. place.Find<Pressable>().Where(static button => button is { IsActiveInTree: true, AnswersInput: true, IsReady: true })
            .Select(static button => button.Name).Where(static name => !m_LeftAlone.Contains(name)).Distinct()];

    /// <summary>Presses a button as soon as it can be pressed. Returns false if that takes too long.</summary>
    private async Task<bool> Press(string name)
    {
        Pressable? button = null;
        var latest = new Seconds(name.StartsWith("GDPR", StringComparison.Ordinal) ? 60 : 5);
        await Waits.WaitUntil(() => (button = Reachable(name)) is not null || latest.IsOver());
        if (button is null) return false;
        Click(button.ToWorld(button.Box.Centre));
        return true;
    }

    private void Click(Vector2 place)
    {
        foreach (var kind in (ReadOnlySpan<InputKind>)[InputKind.Move, InputKind.Down, InputKind.Up])
            m_Stage.Pointer.Post(new InputEvent(kind, m_Stage.Screen.ToPixels(place)) { Button = kind == InputKind.Move ? 0 : 1 });
    }

    private Pressable? Reachable(string name) => m_Stage.Root.Find<Pressable>().LastOrDefault(button =>
        button.Name == name && button is { IsActiveInTree: true, IsReady: true, AnswersInput: true }
        && Covers.IsIn(m_Stage.At(button.ToWorld(button.Box.Centre)), button) && !m_Stage.Pointer.IsTooSoon(button.ToWorld(button.Box.Centre)));
}
