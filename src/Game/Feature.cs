using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Levels;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Profiles;
using Quillfern.Game.Reminders;
using Quillfern.Game.Ui;

namespace Quillfern.Game;

/// <summary>
/// One feature of the game, with all that it brings; it leaves out what it doesn't have. One that fails is away for this start, and
/// everything else goes on.
/// </summary>
public abstract class Feature
{
    /// <summary>Makes the feature's managers, at the start and after each restart of the game. Those of the core are ready.</summary>
    public virtual void Begin() { }

    /// <summary>The feature's places in the lobby, made anew whenever the lobby is entered.</summary>
    public virtual IEnumerable<BaseHUDButton> InLobby => [];

    /// <summary>The feature's places beside a table.</summary>
    public virtual IEnumerable<BaseHUDButton> AtTables => [];

    /// <summary>What the feature hangs on the lobby's card of a game; the middle of the card is its place.</summary>
    public virtual IEnumerable<Node> OnCard(TournamentType game) => [];

    /// <summary>What the feature hangs on the button of a game that has no card in the lobby.</summary>
    public virtual IEnumerable<Node> OnButton(TournamentType game) => [];

    /// <summary>What the feature hangs on the button of a game without tables. It takes a circle of 84.</summary>
    /// <param name="destination">The name by which players are led there.</param>
    public virtual IEnumerable<Node> OnDestination(string destination) => [];

    /// <summary>What the feature puts onto a single table, where the player chooses one and where he sits. It takes a circle of 84.</summary>
    public virtual IEnumerable<Node> OnTable(Tournament table) => [];

    /// <summary>What the feature tells of all tables of a game where the player chooses one, at the lower left of the table's picture.</summary>
    public virtual IEnumerable<Node> AtChoice(TournamentType game) => [];

    /// <summary>What of the feature opens with a level, for who will be glad of it then.</summary>
    public virtual IEnumerable<Opening> Openings => [];

    /// <summary>What the feature has for who is out of chips, and only while it can be had.</summary>
    public virtual IEnumerable<Handout> ForTheBroke => [];

    /// <summary>What of the feature will be worth coming back for, each with the seconds until then.</summary>
    public virtual IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor => [];

    /// <summary>The feature's lines in the menu.</summary>
    public virtual IEnumerable<HamburgerEntry> InMenu => [];

    /// <summary>What of the feature can be changed in the settings.</summary>
    public virtual IEnumerable<SettingsEntry> InSettings => [];

    /// <summary>What the feature offers to do with another player, for his profile.</summary>
    public virtual IEnumerable<ProfileTool> ForPlayer(PlayerProfile player) => [];

    /// <summary>What the feature tells of a player beside his league.</summary>
    public virtual IEnumerable<Node> BesideLeague(PlayerProfile player) => [];

    /// <summary>The feature's pages in a player's profile, his own or another's.</summary>
    public virtual IEnumerable<ProfilePage> InProfile(PlayerProfile player) => [];

    /// <summary>The words for what the server refuses it. Null for what isn't its own.</summary>
    public virtual ErrorBox? WordsFor(ErrorMessageObject error) => null;

    /// <summary>Everything of the feature that can be seen, for the gallery and the tests.</summary>
    public virtual IReadOnlyList<Exhibit> Exhibits => [];
}
