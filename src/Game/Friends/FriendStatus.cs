using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Social;

namespace Quillfern.Game.Friends;

/// <summary>What a friend is doing, and what the player can do with them now. The user is null if the friend is offline.</summary>
public readonly record struct FriendStatus(SFSGameServerUser? User)
{
    private static readonly TextLook m_Fern = TextLook.Dark with { Name = "FernOnPaper", Top = "#17694E", Bottom = "#17694E" };
    private static readonly TextLook m_Lamp = TextLook.Dark with { Name = "LampOnPaper", Top = "#9A4E10", Bottom = "#9A4E10" };

    public static FriendStatus Of(int userId) => new(OnlineUsers.Instance.GetGameServerUser(userId));

    public bool IsOnline => User is not null;

    public bool InGame => User is { InGame: true };

    /// <summary>
    /// A table where the player can get a seat next to the friend: of a cash game, a cup that still waits for players, or blackjack. Null
    /// if there is none.
    /// </summary>
    public SFSPlayerRoomData? OpenTable => Open(TournamentType.CashGame) ?? Open(TournamentType.SitNGo) ?? Open(TournamentType.Blackjack);

    /// <summary>
    /// Names the level at which a friend's table for cash games or blackjack opens, if the player hasn't reached it and there is no
    /// <see cref="OpenTable"/>. Otherwise empty.
    /// </summary>
    public Text WhyNoTable => OpenTable is null && User?.roomStatusList.Select(TableToJoin)
        .FirstOrDefault(static table => table is { IsKnockout: false, Locked: true }) is { } closed ? LevelOf(closed) : "";

    public string Lantern => "people/lantern_" + (InGame ? "table" : IsOnline ? "on" : "off");

    public TextLook Look => InGame ? m_Fern : IsOnline ? m_Lamp : TextLook.Faint;

    public Text Words => User switch
    {
        { InGame: true, roomStatusList.Count: > 1 } => Text.Key("PLAYING_MULTIPLE_ROOMS"),
        { InGame: true, roomStatusList: [var room, ..] } => WhatIsPlayed(room),
        _ => Text.Key(IsOnline ? "ONLINE" : "OFFLINE"),
    };

    private static Text WhatIsPlayed(SFSPlayerRoomData room) => (Tournament.Convert(room.gameType), TournamentOf(room.saloonId)) switch
    {
        (_, { IsTutorial: true } lesson) => Text.Key("PLAYING_TUTORIAL", ("TUTORIAL", TableFacts.NameOf(lesson))),
        (TournamentType.SitNGo or TournamentType.SpinAndPlay, { } cup) => TableFacts.NameOf(cup),
        (TournamentType.CashGame, _) => Text.Key("PLAYING_CASH_GAME"),
        (TournamentType.Blackjack, _) => Text.Key(room.privacyLevel == 0 ? "PLAYING_BLACKJACK" : "PLAYING_BLACKJACK_PRIVATE"),
        _ => Text.Key("PLAYING_POKER"),
    };

    /// <summary>Finds a table of this type where the player can get a seat.</summary>
    private SFSPlayerRoomData? Open(TournamentType game) => User?.roomStatusList.FirstOrDefault(room =>
        room.seatAvailable
        && Tournament.Convert(room.gameType) == game
        && TableToJoin(room) is { } table
        && SeatChecks.WhyNot(table, room.gameId) is null or { HasHelp: true });

    /// <summary>Returns null for lessons, private blackjack tables and tables that are kept apart, where no player joins a friend.</summary>
    private static Tournament? TableToJoin(SFSPlayerRoomData room) =>
        TournamentOf(room.saloonId) is { IsTutorial: false } table && !TournamentManager.IsApart(table)
        && (table.Type != TournamentType.Blackjack || room.privacyLevel == 0) ? table : null;

    /// <summary>Events after which the friend's status may have changed.</summary>
    public static IEnumerable<IEvent> Changes => [OnlineUsers.Instance.Changed, SocialLayerEvents.OnServerStatusChanged];

    /// <summary>
    /// Returns the destination for a button that leads to a seat next to a friend. It is closed if that friend has left the table, or if
    /// the player can't get a seat there.
    /// </summary>
    public static Destination WayBeside(PlayerData friend, Tournament table, string gameId, Action sitDown)
    {
        // For users about whom the server doesn't report anything, the seat counts as available.
        var isGone = Of(friend.UserId) is { User: { } user } ? user.roomStatusList.All(room => room.gameId != gameId)
            : Features.Any(feature => feature.HearsOf(friend.UserId));
        return isGone ? new(sitDown, Text.Key("X_HAS_LEFT", ("NAME", friend.NickName))) : SeatChecks.WayTo(table, sitDown, gameId);
    }

    public static Tournament? TournamentOf(int saloonId) => TournamentManager.Instance.Tournaments.FirstOrDefault(table => table.SaloonId == saloonId);

    /// <summary>
    /// Whether the player can invite others to this table. That needs the social connection and a free seat. Nobody can join a cup that has
    /// begun or a table whose event has ended, and nobody is invited to a table that is kept apart.
    /// </summary>
    public static bool HasRoom(BaseGame game) => SocialLayerManager.Instance.IsUserConnectedToZone
        && !TournamentManager.IsApart(game.Tournament) && !TournamentManager.HasClosed(game.Tournament)
        && game.Table.Seats.Players.Count < game.Table.Seats.Size && !(game.Tournament is { IsKnockout: true, IsTutorial: false } && game.Table.HasBegun);

    /// <summary>
    /// Names the level at which a table for cash games or blackjack opens, if the friend hasn't reached it. Empty if the friend can sit down,
    /// and for cups, which every player can unlock.
    /// </summary>
    public static Text WhyLocked(PlayerData friend, BaseGame game) => game.Tournament is { IsKnockout: false } table && friend.Level < table.Template.Level
        ? LevelOf(table)
        : "";

    private static Text LevelOf(Tournament table) => Text.Key("LEVEL_X_REQUIRED", ("LEVEL", Amounts.Written(table.Template.Level)));

    /// <summary>
    /// Whether it makes sense to invite the friend to the player's table. Friends in a lesson aren't disturbed, and nobody can play
    /// blackjack at two tables.
    /// </summary>
    public bool CanBeCalledTo(BaseGame game) =>
        User is { } user
            && HasRoom(game) && user.roomStatusList.All(room => room.gameId != game.GameId && TournamentOf(room.saloonId) is not { IsTutorial: true })
        && (game.Tournament.Type != TournamentType.Blackjack
            || user.roomStatusList.All(static room => Tournament.Convert(room.gameType) != TournamentType.Blackjack));
}
