using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Tests.Hud;

public sealed class CounterTests : StageTest
{
    private readonly Node m_Hud;

    public CounterTests()
    {
        UserManager.Instance.Information = new UserInformation { UserID = 1, Level = 1, Chips = 1_000 };
        Stage.Root.Insert(0, m_Hud = new LobbyHud([]));
        Stage.Step();
    }

    private string Chips => ((Label)m_Hud.Find("ChipCounter")!.Find("Amount")!).Shown;
    private string Money => ((Label)m_Hud.Find("BoardMoneyCounter")!.Find("Amount")!).Shown;

    [Fact]
    public void Two_rewards_at_once_are_booked_at_once_and_counted_when_they_arrive()
    {
        var popups = PopupManager.Instance;
        popups.Show(new Reward(RewardType.Chips, "Gift", 12_345, Wallet.Instance.Win(12_345)));
        Wait(0.2f);
        popups.Show(new Reward(RewardType.Chips, "Gift", 678, Wallet.Instance.Win(678)));
        Assert.Equal((14_023, "1,000"), (Wallet.Instance.Chips, Chips));
        Wait(0.6f);
        Assert.Equal("1,000", Chips);
        Wait(2);
        Assert.Equal("13,345", Chips);
        Wait(6);
        Assert.Equal("14,023", Chips);
    }

    /// <summary>The player may have spent some of the chips at the table.</summary>
    [Theory]
    [InlineData(600, "400")]
    [InlineData(5_000, "0")]
    public void Chips_for_a_new_level_are_counted_after_its_window_has_closed(long paid, string before)
    {
        PopupManager.Instance.Show(new LevelUp(2, paid));
        Wait(1);
        Assert.Equal(before, Chips);
        PopupManager.Instance.Hide<LevelUpPopup>();
        Assert.Equal(before, Chips);
        Wait(3);
        Assert.Equal("1,000", Chips);
        Assert.Null(m_Hud.Find("ChipCounter")!.Layer);
    }

    /// <summary>The new balance may arrive long before the answer, by another message.</summary>
    [Fact]
    public void Chips_that_a_button_brings_are_counted_only_after_its_answer_has_come()
    {
        Wallet.Instance.Change(0);
        var (answer, other, held) = (new TaskCompletionSource<bool>(), new TaskCompletionSource<bool>(), (IDisposable?)null);
        var claim = new Button("ui/btn_orange", "Claim", async () =>
        {
            // Another request takes longer.
            _ = Wallet.Instance.Await(other.Task);
            await Wallet.Instance.Await(answer.Task);
            held = Wallet.Instance.Hold(500);
        });
        Stage.Root.Add(claim);
        ClickAt(Stage.Screen.ToPixels(claim.WorldPosition));
        Wallet.Instance.Change(500);
        Wait(1);
        Assert.Equal("1,000", Chips);
        answer.SetResult(true);
        Wait(1);
        Assert.Equal("1,000", Chips);
        held!.Dispose();
        Wait(2);
        Assert.Equal("1,500", Chips);
    }

    /// <summary>Other requests at the log-in may take long.</summary>
    [Fact]
    public void A_player_who_comes_in_by_a_press_sees_at_once_what_they_own()
    {
        var (gameData, other) = (new TaskCompletionSource<bool>(), new TaskCompletionSource<bool>());
        Wallet.Instance.Reset();
        var play = new Button("ui/btn_orange", "Play", async () =>
        {
            await Wallet.Instance.Await(gameData.Task);
            await Wallet.Instance.Await(other.Task);
        });
        Stage.Root.Add(play);
        ClickAt(Stage.Screen.ToPixels(play.WorldPosition));
        Wallet.Instance.Apply(new(50_000, 100, 1));
        gameData.SetResult(true);
        Wait(2);
        Assert.Equal(("50,000", "100"), (Chips, Money));
    }

    /// <summary>Each feature names the place to which its prizes fly.</summary>
    [Theory]
    [InlineData(Prize.BOARD_MONEY, 40, "0", "40")]
    [InlineData("leaf", 3, "40", "40")]
    public void Every_prize_flies_to_the_place_where_it_is_kept(string kind, long value, string before, string after)
    {
        var garden = new Image("fx/leaf");
        m_Hud.Add(garden);
        RewardType.Add("leaf", _ => new("fx/leaf") { Target = () => garden });
        Wallet.Instance.Apply(new Balance(1_000, 40, 1));
        PopupManager.Instance.Show(Reward.Of(new Prize(kind, value), "Gift"));
        Wait(0.7f);
        Assert.Equal(before, Money);
        Assert.Single(Stage.Root.Find<RewardFlight>());
        Wait(4);
        Assert.Equal(after, Money);
        Assert.Empty(Stage.Root.Find<RewardFlight>());
    }

    /// <summary>The second reward sets off while the place still hops because of the first one.</summary>
    [Fact]
    public void A_place_keeps_its_size_when_prizes_arrive_one_after_the_other()
    {
        var garden = new Image("fx/leaf");
        m_Hud.Add(garden);
        var leaf = new Reward(new("fx/leaf") { IsThing = true, Target = () => garden }, "Gift", 1);
        leaf.Fly();
        Until(() => garden.Scale.X > 1, 2);
        leaf.Fly();
        Wait(2);
        Assert.Equal(1, garden.Scale.X, 0.001f);
    }

    /// <summary>The new balance arrives a moment before the game knows what was won.</summary>
    [Fact]
    public void Wins_are_not_counted_while_their_game_still_plays()
    {
        Wallet.Instance.Apply(new Balance(6_000, 70, 1));
        Reward[] won = [.. new[] { Prize.Chips(3_000), Prize.Chips(2_000), Prize.BoardMoney(70) }.Select(static prize => Reward.Of(prize, "Gift"))];
        Wait(2);
        Assert.Equal(("1,000", "0"), (Chips, Money));
        won[0].Fly();
        Wait(4);
        Assert.Equal(("4,000", "0"), (Chips, Money));
        won[1].Fly();
        won[2].Fly();
        Wait(4);
        Assert.Equal(("6,000", "70"), (Chips, Money));
    }

    [Fact]
    public void Chips_that_are_still_flying_when_the_lobby_closes_are_counted_at_once()
    {
        new Reward(RewardType.Chips, "Gift", 500, Wallet.Instance.Win(500)).Fly();
        Wait(0.2f);
        m_Hud.DestroyNow();
        Assert.Equal(1_500, Wallet.Instance.ShownChips);
    }

    /// <summary>A press on "Your turn" closes the popup that was about to show a win, or the turn begins while a win is flying.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_rewards_fly_over_a_table_during_the_players_turn(bool wasShown)
    {
        var table = new TableInSight();
        PopupManager.Instance.TableOnScreen = table;
        if (wasShown) ByKey(static () => PopupManager.Instance.Show(new LevelUp(2, 600)));
        else new Reward(RewardType.Chips, "Gift", 600, Wallet.Instance.Hold(600)).Fly();
        Wait(0.3f);
        Assert.Equal(wasShown ? 0 : 1, Stage.Root.Find<RewardFlight>().Count());
        table.WaitsForPlayer = true;
        PopupManager.Instance.UncoverTable();
        Wait(0.1f);
        Assert.Empty(Stage.Root.Find<RewardFlight>());
        Until(() => Chips == "1,000", 3);
    }

    /// <summary>The blackjack table, for example, offers more chips while the player is at a cup, where the counters are hidden.</summary>
    [Fact]
    public void A_popup_of_another_table_leaves_the_counters_alone_until_the_player_sees_it()
    {
        var (table, purse) = (new PokerPopupManager("2"), m_Hud.Find<PurseHud>().Single());
        Stage.Root.Add(table);
        PopupManager.Instance.TableOnScreen = new TableInSight("1");
        purse.IsClosed = true;
        table.Show(new DecisionPopupParams { ShowsPurse = true });
        Wait(1);
        Assert.False(m_Hud.Find("ChipCounter")!.Active);
        PopupManager.Instance.TableOnScreen = new TableInSight("2");
        Wait(1);
        Assert.True(m_Hud.Find("ChipCounter")!.Active);
    }

    /// <summary>The player closes a cup's result, for example, while their prize is still flying.</summary>
    [Fact]
    public void A_hidden_counter_stays_in_sight_until_all_chips_have_landed()
    {
        m_Hud.Find<PurseHud>().Single().IsClosed = true;
        PopupManager.Instance.Show(new DecisionPopupParams { ShowsPurse = true });
        Wait(0.6f);
        new Reward(RewardType.Chips, "Gift", 500, Wallet.Instance.Win(500)).Fly();
        PopupManager.Instance.Hide<DecisionPopup>();
        Until(() => !Stage.Root.Find<RewardFlight>().Any() || !m_Hud.Find("ChipCounter")!.Active, 3);
        Assert.True(m_Hud.Find("ChipCounter")!.Active);
        Until(() => !m_Hud.Find("ChipCounter")!.Active, 3);
    }

    [Fact]
    public void A_payment_lowers_the_counter_at_once_even_while_it_is_counting_up()
    {
        Wallet.Instance.Change(50_000);
        Wait(0.3f);
        Assert.NotEqual("51,000", Chips);
        Wallet.Instance.Change(-51_000);
        Assert.Equal("0", Chips);
        Wait(2);
        Assert.Equal("0", Chips);
    }

    [Fact]
    public void A_second_win_is_counted_on_from_what_is_shown()
    {
        Wallet.Instance.Change(10_000);
        Wait(0.1f);
        var before = Chips;
        Wallet.Instance.Change(10_000);
        Assert.Equal(before, Chips);
        Wait(2);
        Assert.Equal("21,000", Chips);
    }
}
