using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.Overlaps;

/// <summary>Signs in as a new player, presses each button of the lobby and of its menu once, and closes what it has opened.</summary>
internal sealed class Tour
{
    private const string MENU = "MenuButton";
    private const float LOOK_SECONDS = 3, QUIET_SECONDS = 2;

    /// <summary>Buttons that end the game or the player's visit.</summary>
    private static readonly string[] m_LeftAlone = ["door", "logout", "CloseMenuButton"];

    private readonly Stage m_Stage;
    private readonly Action m_End;
    private string m_Window = "";

    public Tour(Stage stage, Action end)
    {
        (m_Stage, m_End) = (stage, end);
        stage.Thread.Post(Walk);
    }

    public Covers Covers { get; } = new();

    /// <summary>Called after each frame.</summary>
    public void Look()
    {
        if (m_Window.Length > 0) Covers.Look(m_Stage, m_Window);
    }

    private async void Walk()
    {
        try
        {
            await SignIn();
            foreach (var button in Buttons(m_Stage.Root.Find<LobbyHub>().Single())) await Visit(button);
            await Press(MENU);
            await Waits.WaitForSeconds(1);
            var lines = PopupManager.Instance.Top is { } menu ? Buttons(menu) : [];
            await Close();
            foreach (var line in lines) await Visit(MENU, line);
        }
        catch (Exception fault)
        {
            Console.WriteLine(fault);
        }
        finally
        {
            m_End();
        }
    }

    private async Task SignIn()
    {
        var isInLobby = false;
        LoadEvents.OnMainFadeOutCompleted.Add(() => isInLobby = true);
        await Press("GDPR_ACCEPT_ALL");
        await Press("PlayAsGuestButton");
        await Waits.WaitUntil(() => isInLobby);
        await Close();
    }

    private async Task Visit(params string[] way)
    {
        m_Window = string.Join(" > ", way);
        foreach (var button in way)
            if (!await Press(button)) break;
        await Waits.WaitForSeconds(LOOK_SECONDS);
        m_Window = "";
        await Close();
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
