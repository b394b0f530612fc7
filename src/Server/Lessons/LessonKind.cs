using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Lessons;

/// <summary>Tables at which Mr Halvestra teaches one hand to one player. They cost nothing, and there is nothing to win.</summary>
public sealed record LessonKind(LessonHand Hand) : TableKind(2900 + Hand.Lesson, Level: 1, MinBuyIn: 0, MaxBuyIn: 0, SeatCount: 5, XpMultiplier: 0)
{
    public const long STARTING_CHIPS = 7_500;

    public static IReadOnlyList<LessonKind> All { get; } =
        [.. LessonHand.All.Select(static hand => new LessonKind(hand) { DecisionSeconds = 3_600, MostTables = 1 })];

    public override string Saloon => SaloonTypes.SIT_N_GO;

    public override string Zone => TableCommands.ZONE;

    public override int Template => 690 + Hand.Lesson;

    /// <summary>As at the first cash table. The smallest chip is worth 50, so lower bets would look like 50.</summary>
    public override long Unit => 100;

    public override bool IsForMoney => false;

    protected override string Name => "Lesson";

    public override string LanguageKey => $"LESSON_{Hand.Lesson}";

    public override Table Open(int id, bool isPrivate, TableServices services, Village village) => new LessonTable(id, this, services, village);

    protected override void Describe(TournamentTemplate template)
    {
        template.MinPlayersRequired = SeatCount;
        template.TournamentStartingChips = STARTING_CHIPS;
        template.BlindLevels = [new(Unit / 2, Unit)];
        template.PokerTutorial = new()
        {
            PokerTutorialId = Hand.Lesson,
            Name = Name,
            NameLanguageKey = LanguageKey,
            Desc1LanguageKey = $"{LanguageKey}_ABOUT",
            Desc2LanguageKey = $"{LanguageKey}_GOAL",
            Deck = Hand.Deck,
            ShowCards = Hand.ShowsCards,
        };
    }
}
