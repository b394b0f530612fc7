using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>Shows the piles of chips for the typical amounts at each table, and for any amount that is entered.</summary>
public sealed class ChipsTest : BasePopup
{
    private const float CHIP = 44;
    private const float CELL = 270;

    private Node m_Stacks = new();
    private Label? m_TournamentInfo;
    private TextField? m_CustomValue;
    private Tournament? m_Chosen;

    public override float Dims => 0;

    protected override Node Build()
    {
        m_Chosen = null;
        m_Stacks = new Node { Name = "Stacks", Y = -24 };
        m_TournamentInfo = new Label("", TextLook.Light, 22) { Name = "TournamentInfo", Y = 188, MaxWidth = 1080 };
        m_CustomValue =
            new TextField("An amount", _ => Calculate(), 24) { Name = "CustomValue", Size = new Vector2(300, 64), Position = new Vector2(-400, -330) };
        var tables = new Grid(5, new Vector2(206, 70)) { Position = new Vector2(-40, 286), Spacing = new Vector2(8) };
        var all = TournamentManager.Instance.Tournaments;
        foreach (var table in all.Where(static table => table is { Type: not TournamentType.SpinAndPlay, IsTutorial: false, BigBlind: > 0 }))
            tables.Add(new Button("ui/btn_naked_small", Text.Key(table.LanguageKeyName), () => Choose(table), 20) { Name = table.Uid });
        var kinds = new Row { Position = new Vector2(150, -330), Spacing = 4 };
        foreach (var (kind, value) in ChipsCalculator.ChipValues.Index())
            kinds.Add(new Image(PokerChipsStack.PictureOf(kind), CHIP)
            {
                Content = { new Label(Amounts.ShortFormatNumber(value, 1_000), TextLook.Soft, 16) { Y = -34, MaxWidth = CHIP } },
            });
        return new Frame("ui/frame_panel")
        {
            Name = "ChipsTest",
            Size = new Vector2(1160, 800),
            MeetsPointer = true,
            Content =
            {
                tables,
                m_TournamentInfo,
                m_Stacks,
                m_CustomValue,
                kinds,
                new CloseButton(Hide, 76) { Anchor = Anchors.TopRight, Position = new Vector2(-20, -10) },
            },
        };
    }

    private void Choose(Tournament table)
    {
        m_Chosen = table;
        var most = table.Type == TournamentType.CashGame ? $" - {Amounts.Written(table.MaxBuyin)}" : "";
        m_TournamentInfo?.Text =
            $"{Text.Key(table.LanguageKeyName).Value}   Buy-in: {Amounts.Written(table.MinBuyin)}{most}   Seats: {table.Template.SeatCount}";
        Calculate();
    }

    private void Calculate()
    {
        if (m_Chosen is not { } table) return;
        foreach (var old in m_Stacks.Children.ToArray()) old.Destroy();
        var at = 0;
        foreach (var (name, amount, rows) in AmountsAt(table))
        {
            var stack = new PokerChipsStack(ChipsCalculator.LowestKind(table.SmallBlind), CHIP, rows) { Y = 20 };
            m_Stacks.Add(new Node
            {
                Position = new Vector2((at % 4 - 1.5f) * CELL, 90 - at / 4 * 130),
                Content = { stack, new Label($"{name}: {Amounts.Written(amount)}", TextLook.Soft, 18) { Y = -34, MaxWidth = CELL - 10 } },
            });
            stack.Show(amount, instant: true);
            at++;
        }
    }

    /// <summary>Returns typical amounts at a table, from the small blind to the chips of all players together.</summary>
    private IEnumerable<(string Name, long Amount, int Rows)> AmountsAt(Tournament table)
    {
        var (small, big, least, most, seats) = (table.SmallBlind, table.BigBlind, table.MinBuyin, table.MaxBuyin, table.Template.SeatCount);
        var isCash = table.Type == TournamentType.CashGame;
        yield return ("Small blind", small, 3);
        yield return ("Big blind", big, 3);
        yield return ("Bet", isCash ? big + 9 * small : big + 3 * small, 3);
        yield return ("Raise", isCash ? small + 19 * big : big + 11 * small, 3);
        yield return ("All in", most, 3);
        yield return ("Pot", isCash ? 15 * small + 3 * least : 6 * small, 5);
        yield return ("Large pot", isCash ? (2 * least + 4 * big) * seats : 7 * big * seats, 5);
        yield return ("Largest pot", (isCash ? most : least) * seats - 3 * big, 5);
        if (long.TryParse(m_CustomValue?.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var written)) yield return ("Written", written, 5);
    }
}
