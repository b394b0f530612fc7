using System.Numerics;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Poker;

public sealed class RaiseTests : StageTest
{
    private readonly PokerDecisionView[] m_Tables;
    private readonly List<(PokerPlayer.Action Action, long Chips)> m_Sent = [];

    public RaiseTests()
    {
        m_Tables = [new(), new()];
        foreach (var table in m_Tables)
        {
            table.PlayerAction += (action, chips) => m_Sent.Add((action, chips));
            Stage.Root.Add(table);
        }
    }

    /// <summary>While the player chooses the amount, the raise bar of another table opens, which has other blinds.</summary>
    [Theory]
    [InlineData(50)]
    [InlineData(25_000)]
    public void The_raise_sent_is_the_amount_shown_on_the_button(long blind)
    {
        var (here, there) = (m_Tables[0], m_Tables[1]);
        Open(here, blind);
        Press(here, "HALF_POT");
        Assert.Equal(Pot(blind) / 2, Shown(here));
        Open(there, blind == 50 ? 25_000 : 50);
        var slider = here.Find<Slider>().Single();
        var shown = new List<long>();
        for (var place = 0; place <= 20; place++)
        {
            slider.Value = place / 20.0;
            shown.Add(Shown(here));
        }
        Assert.Equal(shown.Order(), shown);
        Assert.Equal((2 * blind, 200 * blind), (shown[0], shown[^1]));

        Press(here, "HALF_POT");
        slider.Value = 0.5;
        var amount = Shown(here);
        Press(here, "RaiseButton");
        Assert.Equal([(PokerPlayer.Action.RAISE, amount)], m_Sent);
        Press(here, "RaiseButton");
        Assert.Single(m_Sent);
    }

    [Theory]
    [InlineData(PokerAction.All, true)]
    [InlineData(PokerAction.FixedRaise, false)]
    public void Arrow_keys_change_the_raise_unless_it_is_fixed(PokerAction allowed, bool changes)
    {
        var table = m_Tables[0];
        Show(table, 50);
        table.AllowedAction = allowed;
        Wait(1.1f);
        Stage.Keyboard.Focus(table.Find("RaiseButton"), byKey: true);
        Key(Engine.Input.Key.Enter);
        var least = Shown(table);
        for (var i = 0; i < 3; i++) Key(Engine.Input.Key.Right);
        var more = Shown(table);
        Key(Engine.Input.Key.Down);
        Assert.Equal((changes, changes), (more > least, Shown(table) < more));
        Wait(0.5f);
        var chosen = Shown(table);
        Key(Engine.Input.Key.Enter);
        Assert.Equal([(PokerPlayer.Action.RAISE, chosen)], m_Sent);
    }

    [Fact]
    public void Arrow_keys_also_change_the_raise_without_focus_where_nothing_lies_over_the_table()
    {
        var table = m_Tables[0];
        Open(table, 50);
        Key(Engine.Input.Key.Up);
        var more = Shown(table);
        Assert.True(more > 100);
        // Another table is on the screen.
        table.Y = -6000;
        Key(Engine.Input.Key.Up);
        table.Y = 0;
        PopupManager.Instance.ShowMessage("News", "of the day");
        Key(Engine.Input.Key.Up);
        Assert.Equal(more, Shown(table));
        PopupManager.Instance.Hide<MessagePopup>();
        Key(Engine.Input.Key.Down);
        Assert.Equal(100, Shown(table));
    }

    [Fact]
    public void Arrow_keys_also_change_the_raise_after_a_press_on_its_slider_while_the_player_writes()
    {
        var table = m_Tables[0];
        var line = new TextField("Say something") { Y = 300 };
        Stage.Root.Add(line);
        Open(table, 50);
        Wait(0.6f);
        Stage.Keyboard.Focus(line);
        ClickAt(Stage.Screen.ToPixels(table.Find("RaiseSlider")!.WorldPosition));
        var chosen = Shown(table);
        Key(Engine.Input.Key.Right);
        var more = Shown(table);
        Press(table, "RaiseLess");
        Assert.Equal((true, chosen), (more > chosen, Shown(table)));
    }

    /// <summary>In a small window, the presses are twenty pixels beside the disc.</summary>
    [Fact]
    public void A_press_that_misses_the_plus_never_chooses_the_whole_stack()
    {
        var table = m_Tables[0];
        Open(table, 50);
        Wait(0.6f);
        var plus = table.Find("RaiseMore")!;
        for (var degrees = 0; degrees < 360; degrees += 30)
        {
            var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
            ClickAt(Stage.Screen.ToPixels(plus.ToWorld(new Vector2(cos, sin) * (plus.Size.X * 0.36f + 30))));
            Wait(0.6f);
            Assert.InRange(Shown(table), 100, 2_000);
        }
    }

    /// <summary>The button that opened the raise bar now confirms the amount.</summary>
    [Fact]
    public void A_double_click_on_raise_sends_nothing_even_where_a_frame_takes_long()
    {
        Show(m_Tables[0], 50);
        Wait(0.3f);
        var place = Stage.Screen.ToPixels(m_Tables[0].Find("RaiseButton")!.WorldPosition);
        ClickAt(place);
        Stage.Pointer.Post(new(InputKind.Down, place) { Button = 1 });
        Stage.Pointer.Post(new(InputKind.Up, place) { Button = 1 });
        Stage.Step(0.6f);
        Assert.Equal(100, Shown(m_Tables[0]));
        Assert.Empty(m_Sent);
        ClickAt(place);
        Assert.Single(m_Sent);
    }

    /// <summary>
    /// The other players have no more chips than a call costs, so nobody could answer a raise. But these tables have no button for a call.
    /// </summary>
    [Fact]
    public void At_all_in_or_fold_tables_a_player_with_more_chips_can_call_an_all_in()
    {
        var table = new PokerDecisionView { IsAllInOrFold = true };
        table.PlayerAction += (action, chips) => m_Sent.Add((action, chips));
        Stage.Root.Add(table);
        table.ShowPokerDecision(
            new PokerTurnStartData { CallAmount = 3_800, MinRaise = 7_800, MaxRaise = 3_800, ChipsAmount = 7_800, PotAmount = 4_200, RaiseSteps = 400 });
        Wait(0.8f);
        Assert.Equal(7_800, Shown(table));
        Press(table, "RaiseButton");
        Assert.Equal([(PokerPlayer.Action.RAISE, 7_800L)], m_Sent);
    }

    [Theory]
    [InlineData(0, "Bet")]
    [InlineData(400, "Raise")]
    public void The_button_says_bet_if_there_is_nothing_to_call(long call, string word)
    {
        // The player has already put in the big blind.
        m_Tables[0].ShowPokerDecision(new PokerTurnStartData
        {
            CallAmount = call,
            BetAmount = 400,
            MinRaise = 800,
            MaxRaise = 40_000,
            ChipsAmount = 40_000,
            PotAmount = 1_000,
            RaiseSteps = 400
        });
        Assert.Equal(word, ((Button)m_Tables[0].Find("RaiseButton")!).Text.Value);
    }

    private static long Pot(long blind) => 11 * blind;

    private static void Open(PokerDecisionView table, long blind)
    {
        Show(table, blind);
        Press(table, "RaiseButton");
    }

    private static void Show(PokerDecisionView table, long blind) =>
        table.ShowPokerDecision(new PokerTurnStartData
        {
            CallAmount = blind,
            MinRaise = 2 * blind,
            MaxRaise = 200 * blind,
            ChipsAmount = 200 * blind,
            PotAmount = Pot(blind),
            RaiseSteps = (int)blind,
        });

    private static void Press(PokerDecisionView table, string name) => ((Button)table.Find(name)!).Press();

    private static long Shown(PokerDecisionView table) =>
        long.Parse(((Button)table.Find("RaiseButton")!).Sub.Value.Replace(",", ""), System.Globalization.CultureInfo.InvariantCulture);
}
