using System.Text.RegularExpressions;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Shared;
using Quillfern.Shared.Play;

namespace Quillfern.Answers;

/// <summary>Something that a player notices.</summary>
internal readonly record struct Noticed(string Place, string What);

/// <summary>
/// Starts the game, opens every window of the lobby and plays at a table, while the server sends unusual values. Collects what a player would
/// notice.
/// </summary>
internal sealed partial class Tour : GameTest
{
    /// <summary>The place of a tour that couldn't go on.</summary>
    public const string END = "the end";

    private const string START = "the start", MENU = "MenuButton", TABLE = "the table";
    private const float LOOK_SECONDS = 1.2f, TABLE_SECONDS = 20;

    /// <summary>Buttons that end the game or the player's visit.</summary>
    private static readonly string[] m_LeftAlone = ["door", "logout", "CloseMenuButton"];

    private readonly HashSet<Noticed> m_Noticed = [];
    private readonly string m_Kept = Directory.CreateTempSubdirectory("quillfern-answers-").FullName;

    private IReadOnlySet<string>? m_Places;

    public Tour()
    {
        Editor = new(Server.Faults);
        Prepare();
    }

    public Editor Editor { get; }

    /// <summary>Returns what a player notices while the server sends these values.</summary>
    /// <param name="places">The only places to look at; null for all.</param>
    public IReadOnlySet<Noticed> Play(IEnumerable<Variation> sent, IReadOnlySet<string>? places = null)
    {
        m_Noticed.Clear();
        m_Places = places;
        StartAnew();
        Restore();
        Editor.Send(sent);
        try
        {
            StartGame();
            UntilLobby();
            Close(START);
            Blame(START);
            foreach (var button in Buttons(Stage.Root.Find<LobbyHub>().Single())) Visit(button, () => Press(button));
            foreach (var line in LinesOfMenu())
                Visit(line, () =>
                {
                    Press(MENU);
                    Wait(1);
                    Press(line);
                });
            foreach (var (name, open) in HiddenWindows.All) Visit(name, open);
            if (IsWanted(TABLE)) SitDown();
        }
        catch (Exception fault)
        {
            Notice(END, fault.Message[..Math.Min(fault.Message.Length, 200)]);
        }
        Blame(TABLE);
        Editor.Send([]);
        return new HashSet<Noticed>(m_Noticed);
    }

    public override void Dispose()
    {
        Forgive(static _ => true);
        base.Dispose();
        Directory.Delete(m_Kept, recursive: true);
    }

    /// <summary>Makes a player who has something in every window.</summary>
    private void Prepare()
    {
        Possessions.StageEvents(Server);
        Server.Switch("""{"switch":"bots","perTable":3,"delay":0,"seed":7}""");
        StartGame();
        SignIn();
        Possessions.Give(Server, User.UserID);
        StartGame();
        UntilLobby();
        PutNewsAway();
        PopupManager.Instance.Show(new Game.Community.CommunityToSee(Possessions.FindClub(Server)));
        Click("JoinClubButton");
        PutNewsAway();
        Forgive(static _ => true);
        foreach (var file in Directory.GetFiles(Host.DataFolder)) File.Copy(file, Path.Combine(m_Kept, Path.GetFileName(file)));
    }

    /// <summary>Gives the player the files back that they had at first, since the game keeps some of what the server has sent.</summary>
    private void Restore()
    {
        foreach (var file in Directory.GetFiles(Host.DataFolder)) File.Delete(file);
        foreach (var file in Directory.GetFiles(m_Kept)) File.Copy(file, Path.Combine(Host.DataFolder, Path.GetFileName(file)));
    }

    private bool IsWanted(string place) => m_Places?.Contains(place) != false;

    private string[] LinesOfMenu()
    {
        Press(MENU);
        Wait(LOOK_SECONDS);
        var lines = PopupManager.Instance.Top is { } menu ? Buttons(menu) : [];
        Close(MENU);
        return lines;
    }

    private void Visit(string name, Action open)
    {
        if (!IsWanted(name)) return;
        try
        {
            open();
        }
        catch (Exception missing) when (missing is InvalidOperationException or ArgumentOutOfRangeException)
        {
            // The lobby doesn't offer what the server hasn't sent.
            return;
        }
        catch (NullReferenceException fault)
        {
            Notice(name, $"fails: {fault.Message}");
            return;
        }
        Wait(LOOK_SECONDS);
        if (PopupManager.Instance.Top is null) Notice(name, "opens nothing");
        if (Stage.Root.Find<Loader>().Any(static loader => loader.IsActiveInTree))
        {
            Wait(10);
            if (Stage.Root.Find<Loader>().Any(static loader => loader.IsActiveInTree)) Notice(name, "waits for ever");
        }
        Read(name);
        Close(name);
        Blame(name);
    }

    /// <summary>Notes the errors that were logged at this place.</summary>
    private void Blame(string place) => Forgive(line =>
    {
        Notice(place, $"logs: {line.Text} {line.Fault?.GetType().Name} {line.Fault?.StackTrace?.Split('\n')[0].Trim()}");
        return true;
    });

    /// <summary>Plays a hand and reads what the table says.</summary>
    private void SitDown()
    {
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First(static table => !table.Locked);
        SitDownAt(new(table, table.MinBuyin));
        for (var left = TABLE_SECONDS; left > 0; left -= LOOK_SECONDS)
        {
            Wait(LOOK_SECONDS);
            Read(TABLE);
            foreach (var button in (string[])["CheckButton", "CallButton"])
                if (Reachable(button) is { } way) way.Press();
        }
        foreach (var game in GamesController.Instance.Games.ToArray()) game.RequestLeave();
        Until(() => SceneName == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying, "the lobby", 30);
    }

    private void Press(string name) => Stage.Root.Find<Pressable>().First(button => button.Name == name && button is { IsActiveInTree: true }).Press();

    private static string[] Buttons(Node place) =>
        [.. place.Find<Pressable>().Where(static button => button is { IsActiveInTree: true, AnswersInput: true, IsReady: true })
            .Select(static button => button.Name).Where(static name => !m_LeftAlone.Contains(name)).Distinct()];

    /// <summary>Closes everything that is open, as Escape does.</summary>
    private void Close(string name)
    {
        for (var tries = 0; tries < 30 && PopupManager.Instance.Top is { } open; tries++)
        {
            if (!open.Dismiss()) Key(Engine.Input.Key.Space);
            Wait(0.4f);
        }
        if (PopupManager.Instance.Top is not { } left) return;
        Notice(name, $"can't be closed: {left.Name}");
        PopupManager.Instance.HideAllPopups(closeAll: true);
        Wait(0.5f);
    }

    /// <summary>Looks for odd texts. All letters are equally wide here, so not each text that is cut off is so for players.</summary>
    private void Read(string name)
    {
        foreach (var label in Stage.Root.Find<Label>().Where(static label => label is { IsActiveInTree: true, Shown.Length: > 0 }))
            if (label.IsCut) Notice(name, $"cut off: {label.Shown}");
            else if (Odd().IsMatch(label.Shown)) Notice(name, $"says: {label.Shown}");
    }

    /// <summary>Numbers in what is noticed don't matter, since many of them change from one visit to the next.</summary>
    private void Notice(string where, string what) => m_Noticed.Add(new(where, Digits().Replace(what.ReplaceLineEndings(" "), "7")));

    [GeneratedRegex(@"(?<![\w\p{P}])[-−–]\s?\d|NaN|∞|\b0\s?×|×\s?0\b|[{}]|\b[A-Z]{2,}_[A-Z_0-9]+|" + Variation.UNKNOWN, RegexOptions.IgnoreCase)]
    private static partial Regex Odd();

    [GeneratedRegex(@"(?<=\d|\b)[1-9][\d,.]*|\d{2,}[\d,.]*")]
    private static partial Regex Digits();
}
