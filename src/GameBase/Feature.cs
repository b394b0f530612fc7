using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase;

/// <summary>
/// A part of the game, with everything that it adds to other screens. Features override only what they need. If a feature fails, the game
/// goes on without it.
/// </summary>
public abstract class Feature
{
    /// <summary>
    /// Creates the feature's managers. Called at the start and after each restart of the game, when the managers of the core are ready.
    /// </summary>
    public virtual void Begin() { }

    /// <summary>The feature's buttons in the lobby. They are created each time the player enters the lobby.</summary>
    public virtual IEnumerable<BaseHUDButton> InLobby => [];

    /// <summary>The feature's buttons beside a table.</summary>
    public virtual IEnumerable<BaseHUDButton> AtTables => [];

    /// <summary>
    /// What the feature adds to the player's portrait in the lobby. Positions are counted from the middle of the portrait. Features that come
    /// later in <see cref="Features.All"/> lie on top.
    /// </summary>
    public virtual IEnumerable<Node> OnPortrait => [];

    /// <summary>
    /// What the feature shows below the chip counter at tables, on the board, and while the player is staking chips in a popup. There is room
    /// for a tab of 146 × 50 units.
    /// </summary>
    public virtual IEnumerable<Node> UnderChips => [];

    /// <summary>What the feature shows below the counter of board money at tables and on the board. There is room for a tab of the same size.</summary>
    public virtual IEnumerable<Node> UnderBoardMoney => [];

    /// <summary>
    /// The feature's cards in the lobby, around the card of the cash tables. Positions are counted from the middle of that card.
    /// </summary>
    public virtual IEnumerable<HubCards> BesideCash => [];

    /// <summary>What the feature adds to the card of a table in the lobby. Positions are counted from the middle of the card.</summary>
    public virtual IEnumerable<Node> OnCard(Tournament table) => [];

    /// <summary>What the feature adds to the button of a game that has no card in the lobby.</summary>
    public virtual IEnumerable<Node> OnButton(TournamentType game) => [];

    /// <summary>What the feature adds to the button of a game without tables. There is room for a circle of 84 units.</summary>
    /// <param name="destination">The game's name in <see cref="Destinations"/>.</param>
    public virtual IEnumerable<Node> OnDestination(string destination) => [];

    /// <summary>
    /// What the feature adds to a table, both in the list from which the player chooses a table and at the table itself. There is room for
    /// a circle of 84 units.
    /// </summary>
    public virtual IEnumerable<Node> OnTable(Tournament table) => [];

    /// <summary>
    /// What the feature shows about a table only while the player is choosing one. It appears at the lower left of the table's picture.
    /// </summary>
    public virtual IEnumerable<Node> AtChoice(Tournament table) => [];

    /// <summary>Pictures of the items that players can win at a table, such as a ring. There is room for one picture, 64 units wide.</summary>
    public virtual IEnumerable<Image> ToWinAt(Tournament table) => [];

    /// <summary>
    /// Adds what the feature shows at a player's seat. The seat has nodes for this, such as <see cref="PokerPlayerView.Marks"/>. The local
    /// player's seat is a <see cref="PokerUserView"/>.
    /// </summary>
    public virtual void AddTo(PokerPlayerView seat, TableView table) { }

    /// <summary>Whether the player has a ticket of this feature that pays for a seat with this buy-in. It opens the table to any level.</summary>
    public virtual bool HasTicket(Tournament table, long buyIn) => false;

    /// <summary>Whether the lobby leaves this table out for the player.</summary>
    public virtual bool Hides(Tournament table) => false;

    /// <inheritdoc cref="TournamentManager.IsApart"/>
    public virtual bool KeepsApart(Tournament table) => false;

    /// <summary>Offers help to a player who can't pay for a seat. Returns false if there is nothing to offer.</summary>
    public virtual bool HelpToSeat(UnpaidSeat seat) => false;

    /// <summary>What the feature unlocks at certain levels. Leaves out what doesn't exist for the signed-in player.</summary>
    public virtual IEnumerable<Opening> Openings => [];

    /// <summary>Free chips that the feature offers to players who have run out of chips. Contains only what can be collected now.</summary>
    public virtual IEnumerable<Handout> ForTheBroke => [];

    /// <summary>The reminders that the feature can send while the player is away, each with the seconds until it is due.</summary>
    public virtual IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor => [];

    /// <summary>The feature's entries in the menu.</summary>
    public virtual IEnumerable<HamburgerEntry> InMenu => [];

    /// <summary>The feature's entries in the settings.</summary>
    public virtual IEnumerable<SettingsEntry> InSettings => [];

    /// <summary>What the player can do with another player, as buttons in that player's profile.</summary>
    public virtual IEnumerable<ProfileTool> ForPlayer(PlayerProfile player) => [];

    /// <summary>What the feature adds to the portrait in a player's profile. Positions are counted from the middle of the portrait.</summary>
    public virtual IEnumerable<Node> OnPortraitOf(PlayerProfile player) => [];

    /// <summary>What the feature shows below the statistics in a player's profile. There is room for 924 × 168 units.</summary>
    public virtual IEnumerable<Node> BelowStatistics(PlayerProfile player) => [];

    /// <summary>What the feature shows beside the league in a player's profile.</summary>
    public virtual IEnumerable<Node> BesideLeague(PlayerProfile player) => [];

    /// <summary>What the feature shows about a friend in the list of friends. There is room for one picture, 72 units wide.</summary>
    public virtual IEnumerable<FriendMark> OnFriend => [];

    /// <summary>Whether the server reports to the feature when this user comes online, sits down at a table or goes offline.</summary>
    public virtual bool HearsOf(int userId) => false;

    /// <summary>The feature's pages in a profile, either the player's own or somebody else's.</summary>
    public virtual IEnumerable<ProfilePage> InProfile(PlayerProfile player) => [];

    /// <summary>Returns the popup that explains an error of this feature. Null for errors that don't belong to it.</summary>
    public virtual ErrorBox? WordsFor(ErrorMessageObject error) => null;

    /// <summary>The feature's exhibits for the gallery and the tests.</summary>
    public virtual IReadOnlyList<Exhibit> Exhibits => [];
}
