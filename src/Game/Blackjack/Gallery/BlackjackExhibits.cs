using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Blackjack.Lobby;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Blackjack;

/// <summary>Exhibits of a round in all its moments, and of the popups that lead to a table.</summary>
internal static class BlackjackExhibits
{
    private static readonly Tournament[] m_Tables = [Sample(1, 1, 100), Sample(2, 4, 1_000), Sample(3, 8, 10_000)];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Blackjack", SampleRound.Make,
            At("bets", static round => round.Open().Bet(1, 500).Bet(3, 250)),
            At("decision", static round => Dealt(round).Ask(0, canSplit: true)),
            At("split", static round => Dealt(round).Ask(0, canSplit: true).Split(0, "8d 3c 11", "8s Kh 18").Ask(0)),
            At("split of others", static round =>
                Dealt(round).Split(2, "Tc 9h 19", "6h Kh 16").Split(4, "Ks Th 20", "9d 2h 5s 16").Split(6, "As 2h 3/13", "6c 3d 9").Ask(2)),
            At("split with three cards each", static round => Dealt(round).Split(0, "8d 3c 5h 16", "8s 2h 4d 14").Split(2, "Tc 2d 5s 17", "6h 3s 4c 13")
                .Split(8, "5h 6d 4s 15", "4h 2c 9c 15").Ask(0)),
            At("split with large stakes", static round => round.Open(10).Bet(0, 25_000).Bet(1, 25_000).Bet(2, 100_000).Bet(3, 2_500).Bet(4, 25_000)
                .Deal("8d 8s 16", "Tc Th 20", "Ks 9d 19", "As 6c 7/17", "5h 5c 10", "6s 6").Split(0, "8d 3c 11", "8s Kh 18")
                .Split(2, "Tc 5d 15", "Th 4s 14").Split(8, "5h 9h 14", "5c Jd 15").Ask(0)),
            At("bust", static round => Dealt(round).Ask(0).Hit(0, "8d 8s Qs 26")),
            At("dealer", static round => Dealt(round).Draw("6s Qd 2h 18")),
            At("won", static round =>
                Bets(round).Deal("Ah Kd 21", "Tc 9h 19", "Ks 8d 18", "7s Tc 17", "5h 4h 9", "6s 6").Hit(8, "5h 4h Jc 19").Draw("6s Qd 2h 18")
                .End(2_500, 1_000, 1_000, 0, 1_000)),
            At("one half of a split won", static round =>
                Dealt(round).Split(0, "8d 3c Th 21", "8s 2h 4d 14").Draw("6s Qd 2h 18").End(2_000, 0, 2_000, 0, 0)),
            At("come in during a round", static round => round.Open().Bet(1, 500).Deal("", "Tc 6h 16", "", "", "", "6s 6"))),
        Over("SelectBlackjackPopup", State("Level 27", 1_284_350, 27, Choose), State("Level 1", 18_200, 1, Choose)),
        Over("StartBlackjackPopup",
            State("New", 128_350, 27, static popups => popups.Show(new BlackjackBuyIn(m_Tables[1]))),
            State("Again", 128_350, 27, static popups => popups.Show(new BlackjackBuyIn(m_Tables[0], SampleRound.Make())))),
    ];

    private static SampleRound Bets(SampleRound round) => round.Open().Bet(0, 1_000).Bet(1, 500).Bet(2, 1_000).Bet(3, 250).Bet(4, 500);

    private static SampleRound Dealt(SampleRound round) => Bets(round).Deal("8d 8s 16", "Tc 6h 16", "Ks 9d 19", "As 6c 7/17", "5h 4h 9", "6s 6");

    private static ExhibitState At(string name, Action<SampleRound> tell) => new(name, node => tell(node.GetComponent<SampleRound>()!));

    private static void Choose(PopupLayer popups) => popups.Show(new BlackjackChoice { Tables = m_Tables });

    private static Exhibit Over(string name, params ExhibitState[] states) =>
        new(name, static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } }, states);

    private static ExhibitState State(string name, long chips, int level, Action<PopupLayer> show) => new(name, node =>
    {
        UserManager.Instance.Information = new UserInformation { Level = level, Chips = chips };
        show((PopupLayer)node.Children[1]);
    });

    private static Tournament Sample(int number, int level, long stake) => new()
    {
        Uid = $"blackjack{number}",
        SaloonId = number,
        DisplayIndex = number - 1,
        LanguageKeyName = $"BLACKJACK_TABLE_{number}",
        Type = TournamentType.Blackjack,
        State = TournamentState.Open,
        Visuals = new TournamentVisuals { TournamentSparkleAmount = (SparkleAmount)number, TournamentSparkleSkinName = (SparkleSkin)number },
        Template = new TournamentTemplate
        {
            Level = level,
            SeatCount = 5,
            XpMultiplier = 1,
            MinBuyInValue = 20 * stake,
            MaxBuyInValue = 200 * stake,
            BlackjackLevels = [new(stake), new(5 * stake / 2), new(5 * stake), new(10 * stake)],
        },
    };
}
