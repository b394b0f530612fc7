using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Lessons;

/// <summary>One lesson for one player: the hand is played as it was laid down, and stands still while somebody explains it.</summary>
public sealed class LessonTable : PokerTable
{
    private static readonly TimeSpan m_Thought = TimeSpan.FromSeconds(0.8);

    private readonly Village m_Village;
    private readonly long m_BegunAt;
    private bool m_IsPaused, m_HasWon;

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

    /// <summary>Nobody else comes to a lesson.</summary>
    public override bool IsClosedTo(long buyIn) => true;

    /// <summary>The lesson is begun anew instead.</summary>
    public override bool Restore() => false;

    /// <summary>Nobody has lost anything when it ends too early.</summary>
    public override bool HasBegun => false;

    /// <summary>Nothing of a lesson may be missed.</summary>
    protected override bool CanPlay => Seats.Humans.Any(static seat => seat.Line is { IsShown: true });

    public override async Task Run()
    {
        // The player has his seat, the first, and comes to a table that is full.
        while (Seats.FreeNumber() is not null) Welcome(m_Village.Invite(this));
        while (!CanPlay)
        {
            if (!Seats.HasPlayers || IsClosing) return;
            await Changes(Seats.NextExpiry);
        }
        Script = Kind.Hand.ToScript(Services.Pace.BotDelay ?? m_Thought / Services.Pace.Speed);
        await Play();
        foreach (var seat in Seats.Humans.ToArray()) Reception.Dismiss(seat, ToResult());
    }

    public override void Welcome(Villager villager)
    {
        if (Seats.FreeNumber() is { } number)
            Seats.Occupy(new(number, villager.Id, villager.Name, villager.Level, LessonKind.STARTING_CHIPS) { Villager = villager });
    }

    protected override bool Handle(Seat seat, string command, SocketObject payload)
    {
        if (command != TableRequest.PAUSE) return base.Handle(seat, command, payload);
        m_IsPaused = SocketRecord.Read<PauseRequest>(payload).Mode;
        Hand?.Reconsider();
        return true;
    }

    /// <summary>Counts for nothing but the lesson, and for that only where somebody has seen it.</summary>
    internal override PlayedHand EndHand(Divided end, IReadOnlyList<Seat?> dealtIn)
    {
        m_HasWon = end.Winners.Any(static winner => winner.Seat == 0);
        StoreHand(() =>
        {
            foreach (var player in Seats.Humans.Where(static player => player.Line is not null))
                LessonStore.Learn(Services.Database, player.PlayerId, Kind.Hand.Lesson);
        });
        var played = HandRecord.Of(this, end, dealtIn);
        foreach (var seat in Seats.Taken) (seat.Chips, seat.Hand) = (seat.Stack, null);
        return played;
    }

    protected override void Prepare() { }

    private SitNGoResultData ToResult() => new()
    {
        place = m_HasWon ? 0 : 1,
        tournamentDuration = Services.Clock.Seconds - m_BegunAt,
        pokerTutorialId = Kind.Hand.Lesson,
        pokerTutorialIndex = Kind.Hand.Lesson - 1,
    };
}
