using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

/// <summary>A panel beside the shut door: how much the vault contains, how much fits in, and a button to open it.</summary>
internal sealed class VaultSheet : Node
{
    private const float COUNT_SECONDS = 1;

    private readonly VaultSticker m_Sticker = new() { Position = new Vector2(312, 206), Rotation = -9 };

    /// <param name="open">Spends a key. A player without one buys it first.</param>
    public VaultSheet(Func<Task> open)
    {
        var manager = VaultManager.Instance;
        var (vault, look, keys) = (manager.VaultData ?? new(), manager.GetVisual(), manager.Keys);
        var (isFull, amount) = (vault.IsVaultFull, manager.GetLeaguePerkAmount(vault.CurrentValue));
        var isRaised = manager.MultiplierValue > 1;
        var note = Describe(vault, amount);
        Amount.Y = note.IsEmpty ? 14 : 24;
        var price = keys == 0 ? manager.VaultProduct?.PriceString : null;
        var button = new Button(vault.IsWorthKey ? "ui/btn_orange" : "ui/btn_naked", price ?? Text.Key("USE_KEY"), open, 46)
        {
            Name = price is null ? "UseKeyButton" : "BuyKeyButton",
            Size = new Vector2(460, 116),
            Y = -272,
            Interactable = (keys > 0 || price is not null) && vault.CurrentValue > 0,
        };
        if (price is not null) button.Icon = "icons/play_money";
        Add(new PopupPanel(Text.Key((isFull ? look.TitleVaultFull : look.Title)!))
        {
            Size = new Vector2(780, 720),
            Content =
            {
                new Label(Text.Key((isFull ? look.SubtitleVaultFull : look.Subtitle)!), TextLook.Faint, 28)
                { Position = new Vector2(isRaised ? -56 : 0, 248), MaxWidth = isRaised ? 500 : 640 },
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(704, 250),
                    Y = 88,
                    Clips = true,
                    Content =
                    {
                        new Image("fx/rays", 420) { Light = true, Alpha = 0.2f },
                        Amount,
                        new Label(note, TextLook.Light, 26) { Y = -86, MaxWidth = 640, Wraps = true, PrefersOneLine = true, LineHeight = 1 },
                    },
                },
                Filling(vault, look),
                new Row
                {
                    Y = -168,
                    Spacing = 14,
                    Content =
                    {
                        new Image("vault/key", 72),
                        new Label(TellKeys(keys, isForSale: price is not null), TextLook.DarkBold, 28) { MaxWidth = 540 },
                    },
                },
                button,
            },
        });
        if (price is not null) Add(ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_NOTE"), TextLook.Soft, 22, -400, 760));
        Add(m_Sticker);
        Amount.CurrencyCountTo(manager.GetLeaguePerkAmount(manager.SeenValue), amount, COUNT_SECONDS, Ease.OutQuad);
        manager.SeenValue = vault.CurrentValue;
    }

    private Label Amount { get; } = new("", TextLook.Hero, 135) { Name = "VaultAmount", MaxWidth = 660 };

    /// <param name="amount">The chips that the player would get.</param>
    private static Text Describe(VaultData vault, long amount) =>
        vault.CurrentValue == 0 ? Text.Key("VAULT_EMPTY")
        : amount > vault.CurrentValue
            ? LeaguePerks.Describe("LEAGUE_ADDS_X", vault.CurrentValue, amount, LeaguePerks.Instance.OwnValue(LeagueOverrideType.VaultBonus))
        : vault.IsWorthKey ? default
        : Text.Key("VAULT_GROWS");

    private static Text TellKeys(long keys, bool isForSale) => keys switch
    {
        0 => Text.Key(isForSale ? "VAULT_KEY_FOR_SALE" : "NO_VAULT_KEY"),
        1 => Text.Key("ONE_VAULT_KEY"),
        _ => Text.Key("X_VAULT_KEYS", ("AMOUNT", $"{keys}")),
    };

    private static Node Filling(VaultData vault, VaultVisuals look)
    {
        var bar = new ProgressBar(590) { ShowsText = false };
        bar.SetProgress(vault.CurrentValue, Math.Max(1, vault.MaxValue));
        return new Node
        {
            Y = -86,
            Content =
            {
                new Image(look.LevelCircleImage!, 92) { X = -296 },
                new Label($"{vault.Level}", TextLook.Light, 38) { X = -296 },
                new Node { Position = new Vector2(49, -12), Content = { bar } },
                new Label(Text.Key("VAULT_LEVEL_X", ("LEVEL", $"{vault.Level}")), TextLook.DarkBold, 24)
                { Pivot = Anchors.Left, Position = new Vector2(-246, 26), MaxWidth = 230 },
                new Label(Text.Key("VAULT_HOLDS", ("AMOUNT", Amounts.Written(vault.MaxValue))), TextLook.Faint, 24)
                { Pivot = Anchors.Right, Position = new Vector2(342, 26), MaxWidth = 340 },
            },
        };
    }
}

/// <summary>
/// A sticker that shows by how much the chips added to the vault are multiplied, and for how long. Hidden while nothing is multiplied.
/// </summary>
internal sealed class VaultSticker : Node
{
    private readonly Label m_Times = new("", TextLook.Title, 76) { Y = 12 };
    private readonly Label m_Left = new("", TextLook.Gold, 24) { MaxWidth = 150 };
    private readonly Node m_Face;

    public VaultSticker() => Add(m_Face = new Node
    {
        Content = { new Image("ui/btn_round_red", 210), m_Times, new Frame("ui/label") { Size = new Vector2(176, 46), Y = -62, Content = { m_Left } } },
    });

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        m_Face.Active = VaultManager.Instance.MultiplierValue > 1;
        m_Times.Text = $"{VaultManager.Instance.MultiplierValue}×";
        m_Left.Text = Times.FormatTimeSeconds(VaultManager.Instance.MultiplierTimeLeft);
    }
}
