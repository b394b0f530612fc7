using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>
/// A balloon above a lifted tile. For a street it shows the price of the next level with a button to build it, for other tiles a sentence.
/// </summary>
internal sealed class TileBalloon : Node
{
    private const float WIDTH = 900, BESIDE = 20;
    private const float GROW_SECONDS = 0.33f, SHRINK_SECONDS = 0.15f;

    /// <summary>The only sentence that is different in other editions of the board.</summary>
    private const string CHANCE = "BW_CHANCE_DESCRIPTION_NEW";

    /// <summary>Red text for prices in cards or money that the player can't pay yet.</summary>
    private static readonly TextLook m_Short = TextLook.DarkBold with { Name = "Short", Top = "#D3222A", Bottom = "#D3222A" };

    private readonly Node m_Paper = new();

    public TileBalloon(TileLook look, long money, Func<Task> build)
    {
        var balloon = new Frame("ui/balloon") { Size = new Vector2(WIDTH, 150), Y = 104 };
        var tile = look.Tile;
        if (look.IsStreet && !tile.IsMaxLevel && tile.Current is { } price) AddPrice(balloon, look, price, money, build);
        else balloon.Add(new Label(SentenceOf(look), TextLook.Read, 30)
        { Size = new Vector2(820, 120), Align = Anchors.Centre, Wraps = true, LineHeight = 1.3f });
        m_Paper.Add(balloon);
        m_Paper.Add(new Image("ui/balloon_tail", 52) { Position = new Vector2(8, 18) });
        Add(m_Paper);
    }

    /// <param name="width">The width of the street that is visible.</param>
    public void Fit(float width) => m_Paper.Scale = new Vector2(Math.Min(1, width / (WIDTH + 2 * BESIDE)));

    public void Grow()
    {
        (Scale, Alpha) = (new Vector2(0.33f, 0.5f), 0);
        this.TweenScale(1, GROW_SECONDS, Ease.OutBack);
        this.TweenAlpha(1, 0.1f, Ease.Linear);
    }

    /// <summary>Closes the balloon, which can't be pressed any more.</summary>
    public void Shrink()
    {
        Interactable = false;
        this.TweenScale(0, SHRINK_SECONDS, Ease.InCubic).Replacing().OnComplete(Destroy);
    }

    private static void AddPrice(Node balloon, TileLook look, BoardwalkTileLevelData price, long money, Func<Task> build)
    {
        var tile = look.Tile;
        var isInn = tile.Level == tile.Levels.Count - 2;
        var (hasCards, hasMoney) = (look.Cards >= price.CardsRequired, money >= price.UpgradePrice);
        balloon.Add(
            new Label(isInn ? Text.Key("BUILD_INN") : Text.Key("BUILD_HOUSE_X", ("AMOUNT", $"{tile.Level + 1}")), TextLook.DarkBold, 34)
            { Pivot = Anchors.Left, Position = new Vector2(-414, 30), MaxWidth = 320 },
            new Label(Text.Key("PAYS_X_INSTEAD_OF_Y", ("NEW", Paid(tile.Levels[tile.Level + 1])), ("OLD", Paid(price))), TextLook.Faint, 24)
            { Pivot = Anchors.Left, Position = new Vector2(-414, -26), Size = new Vector2(330, 66), Wraps = true, PrefersOneLine = true, LineHeight = 1.2f },
            new Image("ui/divider", 4) { X = -74 },
            new Image(look.Card, 72) { X = -22, Rotation = 6 },
            new Label($"{look.Cards} / {price.CardsRequired}", hasCards ? TextLook.DarkBold : m_Short, 32)
            {
                Name = "Cards",
                Pivot = Anchors.Left,
                X = 22,
                MaxWidth = 74,
            },
            new Image("icons/board_money", 74) { X = 134, Active = price.UpgradePrice > 0 },
            new Label(Amounts.Written(price.UpgradePrice), hasMoney ? TextLook.DarkBold : m_Short, 32)
            {
                Name = "Money",
                Pivot = Anchors.Left,
                X = 174,
                MaxWidth = 56,
                Active = price.UpgradePrice > 0,
            },
            new Button(hasCards && hasMoney ? "ui/btn_green" : "ui/btn_grey", Text.Key("BUILD"), build, 34)
            { Name = "BuildButton", Size = new Vector2(204, 92), Position = new Vector2(336, -2) });

        string Paid(BoardwalkTileLevelData level) => Amounts.Written(look.Paid(level.Reward));
    }

    private static Text SentenceOf(TileLook look)
    {
        if (look.IsStreet) return Text.Key("BW_STREET_MAX_LEVEL", ("STREET", look.Name));
        // The game may have a text for just this tile. Otherwise, all tiles of a type share one.
        var key = look.Tile.LanguageKey + "_DESCRIPTION_NEW";
        if (!LanguageManager.Instance.Knows(key))
            key = look.Tile.Type switch
            {
                BoardwalkTileType.Go => "BW_GO_DESCRIPTION_NEW",
                BoardwalkTileType.TrainStation => "BW_STATION_DESCRIPTION_NEW",
                BoardwalkTileType.TreasureChest => "BW_TREASURE_CHEST_DESCRIPTION_NEW",
                BoardwalkTileType.Chance => CHANCE,
                BoardwalkTileType.RollAgain => "BW_ROLL_AGAIN_DESCRIPTION_NEW",
                _ => "BW_MILL_DESCRIPTION_NEW",
            };
        return key == CHANCE ? look.Edition.NameOf(key) : Text.Key(key, ("NAME", look.Name), ("CHIPS", PaidBy(look)));
    }

    /// <summary>Returns the chips that a tile pays, and the percentage that the player's league rank adds, in the league's colour.</summary>
    private static Text PaidBy(TileLook look)
    {
        var chips = Amounts.Written(look.Paid(look.Tile.Current?.Reward ?? 0));
        return TileLook.Bonus is > 0 and var percent && LeagueManager.Instance.CurrentLeague is { } league
            ? Text.MarkedBy(() => $"{chips} ({LeagueLook.InColour(league, Amounts.Percent(percent, "+"), isOnPaper: true)})")
            : chips;
    }
}
