using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Community;
using Quillfern.Game.FreeBonus;
using Quillfern.Game.Friends;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Notices;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Promotions;
using Quillfern.GameBase;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Gallery;

/// <summary>Exhibits of the lobby and of a table for a player who has unlocked everything, with the buttons of most features.</summary>
public static class VillageExhibits
{
    /// <summary>
    /// The exhibits whose buttons are shown here. A slash is followed by the name of the exhibit's state. Building the exhibits fills their
    /// features with sample data. The order matters, because an exhibit may replace data of those before it.
    /// </summary>
    private static readonly string[] m_Places =
    [
        "VaultHUDButton", "SideGamesHUDButton", "DailySpinningWheelHUDButton", "EventCalendarHUDButton", "LeagueHUDButton", "FreeBonusHUDButton",
        "BoardwalkHUDButton/Sale", "MissionsInLobby",
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Village", Build,
            new ExhibitState("Letter", static lobby => lobby.Add(NoticesExhibits.Gift())),
            new ExhibitState("Call", static lobby => lobby.Add(NoticesExhibits.Call()))),
        new("Village at a table", static () => AtTable(isUsersTurn: false),
            new ExhibitState("Call", static table => table.Add(NoticesExhibits.Call(isAtTable: true))),
            new ExhibitState("Letter", static table => table.Add(NoticesExhibits.Request())),
            new ExhibitState("Free chips", static _ => FreeBonusExhibits.SetUp(0, 0)),
            new ExhibitState("Own turn", static table =>
            {
                table.Clear();
                table.Add(AtTable(isUsersTurn: true));
                table.Add(NoticesExhibits.Call(isAtTable: true));
            })),
    ];

    private static Node Build()
    {
        // If the player joined the club only after the missions have come, the game would fetch the missions again.
        CommunityExhibits.Fill(hasClub: true);
        var exhibits = Features.Bring(static feature => feature.Exhibits).ToDictionary(static exhibit => exhibit.Name);
        List<BaseHUDButton> places = [.. new NoticesFeature().InLobby, .. new FriendsFeature().InLobby, new DealButton { Place = HudPlace.Cart }];
        IReadOnlyList<GameEvent> sale = [];
        foreach (var path in m_Places)
        {
            var name = path.Split('/');
            var lobby = exhibits[name[0]].Build();
            if (name.Length > 1) exhibits[name[0]].States.Single(state => state.Name == name[1]).Show(lobby);
            places.AddRange(lobby.Find<BaseHUDButton>());
            if (GameEventsManager.Instance.GetEvents(GameEventKinds.DICE_SALE) is { Count: > 0 } events) sale = events;
        }
        var hunt = GameEventsManager.Instance.GetEvents(GameEventKinds.MANSION_HUNT);
        GameEventsManager.Instance.Apply(new()
        {
            Events = { [GameEventKinds.DICE_SALE] = [.. sale.Select(Told)], [GameEventKinds.MANSION_HUNT] = [.. hunt.Select(Told)] },
        });
        places.Add(new CommunityHUDButton { Place = HudPlace.Club });
        places.Add(new BlackjackHUDButton
        { Place = HudPlace.Blackjack, Active = true, Hold = true, Words = Text.Key("X_OF_Y_TABLES", ("AMOUNT", "1"), ("ALL", "3")) });
        return LobbyExhibits.With(places);
    }

    private static Node AtTable(bool isUsersTurn) => TableHudExhibits.WithPlaces(isUsersTurn, new EventCalendarHUDButton(0.34f) { Place = HudPlace.Door });

    private static GameEventData Told(GameEvent one) => one.Data;
}
