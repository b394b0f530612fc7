using Quillfern.Engine.Ui;
using Quillfern.Game.Cups;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.Cups;

public sealed class MerryWheelTests : StageTest
{
    [Fact]
    public void The_drawn_prize_comes_to_rest_under_the_flipper_and_alone_stays_bright()
    {
        ShowState(ShowExhibit("SpinAndPlaySpinnerPopup"), "SpinAndPlaySpinnerPopup", "Turning");
        Until(() => Stage.Root.Find("DrawnPrize") is { IsActiveInTree: true }, "the prize", 5);
        Wait(0.5f);
        var middle = Stage.Root.Find<PrizeSlice>().First().WorldPosition;
        var bright = Stage.Root.Find<PrizeSlice>().SelectMany(static slice => slice.Find<Label>()).Where(static label => label.Alpha == 1)
            .Select(label => (label.Text.Value, IsOnTop: Math.Abs(label.WorldPosition.X - middle.X) < 0.5f && label.WorldPosition.Y > middle.Y)).ToArray();
        Until(static () => !PopupManager.Instance.IsPopupOpen<SpinAndPlaySpinnerPopup>(), "the first hand", 5);
        Assert.Equal([("240K", true)], bright);
    }

    /// <summary>An error that is logged on the way out fails the test.</summary>
    [Fact]
    public void The_game_can_be_quit_while_the_wheel_turns()
    {
        ShowState(ShowExhibit("SpinAndPlaySpinnerPopup"), "SpinAndPlaySpinnerPopup", "Turning");
        Wait(1);
        Assert.True(PopupManager.Instance.IsPopupOpen<SpinAndPlaySpinnerPopup>());
        Stage.Quit();
        Until(() => Stage.IsQuitting, "the end of the game", 5);
        Stage.Root.DestroyNow();
    }

    [Theory]
    [InlineData("Open", 7)]
    [InlineData("Special", 10)]
    public void Prizes_stay_within_their_slices(string wheel, int slices)
    {
        ShowState(ShowExhibit("SpinAndPlayPopup"), "SpinAndPlayPopup", wheel);
        var prizes = Stage.Root.Find<PrizeSlice>().SelectMany(static slice => slice.Find<Label>()).ToArray();
        Assert.Equal(slices, prizes.Length);
        Assert.All(prizes, text =>
            Assert.InRange(text.PreferredSize.X / 2, 1, (text.Y - text.PreferredSize.Y / 2) * MathF.Tan(MathF.PI / slices)));
    }

    [Fact]
    public void A_wheel_whose_server_names_no_prizes_shows_the_usual_three()
    {
        var level = new SpinAndPlayConfig { Buyin = 5_000, MaxPrize = 5_000_000 };
        var wheel = new Tournament { Uid = "wheel", SaloonId = 3001, Type = TournamentType.SpinAndPlay, Template = new() { SpinAndPlayConfigs = [level] } };
        ShowExhibit("SpinAndPlayPopup");
        PopupManager.Instance.Show(new SpinOffer(wheel, 0));
        Until(static () => PopupManager.Instance.Top is SpinAndPlayPopup { IsActiveInTree: true }, "the ticket", 5);
        Assert.Equal(["1.2M", "5M", "600K"], Stage.Root.Find<PrizeSlice>().SelectMany(static slice => slice.Find<Label>())
            .Select(static label => label.Text.Value).Distinct().Order(StringComparer.Ordinal));
        Assert.Contains(Stage.Root.Find<Label>(), static label => label.Text.Value == "5M · 1.2M · 600K");
    }

    /// <summary>The blinds have just risen, and everybody is all in before the flop.</summary>
    [Fact]
    public void The_dealers_words_about_the_blinds_cover_none_of_the_last_table_cards()
    {
        var game = (PokerGame)ShowExhibit("Table with a cup", "Blinds rise");
        Until(IsSaid, "the dealer's words", 3);
        Open(round: 1, new(4, 0), new(9, 1), new(13, 2));
        Assert.True(IsSaid());
        Open(round: 2, new PokerCardData(2, 3));
        Assert.False(IsSaid());

        void Open(int round, params PokerCardData[] cards)
        {
            var payload = new PokerNewRoundData { round = round, cards = [.. cards] }.ToSocketObject();
            payload[TableCommands.SOURCE_ROOM] = game.GameId;
            game.Table.Server.Receive(TableCommands.ON_NEW_ROUND, payload);
            Until(() => game.Table.TableCards.Count == round + 2, "the cards", 5);
        }

        bool IsSaid() => Stage.Root.Find<Label>().Any(static label => label is { IsActiveInTree: true } && label.Shown.StartsWith("The blinds are now"));
    }
}
