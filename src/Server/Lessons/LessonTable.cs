using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Lessons;

/// <summary>The table of one lesson for one player. The hand follows its script, and pauses while something is explained.</summary>
public sealed class LessonTable : PokerTable
{
    private static readonly TimeSpan m_Thought = TimeSpan.FromSeconds(0.8);

    /// <summary>How long a player can get their result again, in case the connection was lost before it arrived.</summary>
    private static readonly TimeSpan m_TimeToAskAgain = TimeSpan.FromMinutes(1);

    private readonly Village m_Village;
    private readonly long m_BegunAt;
    private bool m_IsPaused, m_HasWon;

    /// <summary>The player who has learnt the lesson. Null until then, and once they have left.</summary>
    private int? m_Learner;

    public LessonTable(int id, LessonKind kind, TableServices services, Village village) : base(id, kind, isPrivate: true, services)
    {
        Kind = kind;
        Bank = new(this, services);
        Reception = new(this, services);
        m_BegunAt = services.Clock.Seconds;
        m_Village = village;
    }

    public override LessonKind Kind { get; }

    public override LessonBank Bank { get; }

    public override LessonReception Reception { get; }

    public override Blinds Blinds => new(Kind.Unit / 2, Kind.Unit);

    internal override bool IsPaused => m_IsPaused && Seats.HasPlayers;

    /// <summary>Nobody else can join a lesson.</summary>
    public override bool IsClosedTo(long buyIn) => true;

    /// <summary>A lesson doesn't continue after a restart. The player begins it again.</summary>
    public override bool Restore() => false;

    /// <summary>Lessons cost nothing, so a restart may end them at any time.</summary>
    public override bool HasBegun => false;

    public override bool Expects(int player) => base.Expects(player) || m_Learner == player;

    public override void Dismiss(int player)
    {
        if (m_Learner == player) m_Learner = null;
        base.Dismiss(player);
    }

    /// <summary>The hand begins only when the player can see the table, so that they miss nothing.</summary>
    protected override bool CanPlay => Seats.Humans.Any(static seat => seat.Line is { IsShown: true });

    public override async Task Run()
    {
        // The player already has the first seat. Villagers take the other seats, so that the table is full when the player sees it.
        while (Seats.FreeNumber() is not null) Welcome(m_Village.Invite(this));
        while (IsClosing || !CanPlay)
        {
            if (IsClosing) Reception.SendHome();
            if (!Seats.HasPlayers) return;
            await Changes(Seats.NextExpiry);
        }
        Script = Kind.Hand.ToScript(Services.Pace.BotDelay ?? m_Thought);
        await Play();
        // A player who wasn't connected at the end has learnt nothing. When they come back, they can begin the lesson again.
        while (m_Learner is null && Seats.HasPlayers && !IsClosing) await Changes(Seats.NextExpiry);
        if (m_Learner is null || !Seats.HasPlayers)
        {
            if (IsClosing) Reception.SendHome();
            return;
        }
        foreach (var seat in Seats.Humans.ToArray()) Reception.Dismiss(seat);
        var end = Services.Clock.Uptime + m_TimeToAskAgain;
        while (m_Learner is not null && Services.Clock.Uptime < end) await Changes(end - Services.Clock.Uptime);
    }

    /// <summary>
    /// Describes the table to a player who has just come in. If they have learnt the lesson, no hand is reported, since their client would
    /// begin the lesson again instead of waiting for the result.
    /// </summary>
    public override PokerRoomData RoomFor(Seat own, long deducted)
    {
        var room = base.RoomFor(own, deducted);
        (room.isTutorialGame, room.tourneyStarted) = (true, m_Learner is null && HandCount > 0);
        if (m_Learner is null) return room;
        room.roundsStarted = 0;
        if (Seats.Of(own.PlayerId) is null) room.playerData.Add(Introduce(own));
        return room;
    }

    public override void Welcome(Villager villager)
    {
        if (Seats.FreeNumber() is { } number)
            Seats.Occupy(new(number, villager.Id, villager.Name, villager.Level, LessonKind.STARTING_CHIPS) { Villager = villager });
    }

    protected override bool Handle(Seat seat, string command, SocketObject payload)
    {
        switch (command)
        {
            case TableRequest.PAUSE:
                m_IsPaused = SocketRecord.Read<PauseRequest>(payload).Mode;
                Hand?.Reconsider();
                return true;
            case TableRequest.LEAVE:
                Reception.LetLeave(seat);
                return true;
            default:
                return base.Handle(seat, command, payload);
        }
    }

    /// <summary>Ends the hand. Its result counts only for the lesson, and only if the player is still connected.</summary>
    internal override PlayedHand EndHand(Divided end, IReadOnlyList<Seat?> dealtIn)
    {
        m_HasWon = end.Winners.Any(static winner => winner.Seat == 0);
        StoreHand(() =>
        {
            foreach (var player in Seats.Humans.Where(static player => player.Line is not null))
            {
                LessonStore.Learn(Services.Database, player.PlayerId, Kind.Hand.Lesson);
                m_Learner = player.PlayerId;
            }
        });
        var played = HandRecord.Of(this, end, dealtIn);
        foreach (var seat in Seats.Taken) (seat.Chips, seat.Hand) = (seat.Stack, null);
        return played;
    }

    protected override void Prepare() { }

    internal SitNGoResultData ToResult()
    {
        var result = new SitNGoResultData { place = m_HasWon ? 0 : 1, tournamentDuration = Services.Clock.Seconds - m_BegunAt };
        // Only a lesson that was played to its end is named, since the client counts it as learnt.
        if (m_Learner is not null) (result.pokerTutorialId, result.pokerTutorialIndex) = (Kind.Hand.Lesson, Kind.Hand.Lesson - 1);
        return result;
    }
}
