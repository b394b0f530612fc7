using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Leagues;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

/// <summary>Beside the shut door: how much is in there, how much fits in, and the way to it.</summary>
internal sealed class VaultSheet : Node
{
    private const float COUNT_SECONDS = 1;

    private readonly VaultSticker m_Sticker = new() { Position = new Vector2(312, 206), Rotation = -9 };

    /// <param name="use">Spends a key; null when the player has none.</param>
    public VaultSheet(Func<Task>? use)
    {
        var vault = VaultManager.Instance.VaultData ?? new();
        var (isFull, keys) = (vault.IsVaultFull, VaultManager.Instance.Keys);
        var amount = VaultManager.Instance.GetLeaguePerkAmount(vault.CurrentValue);
        Button = new Button("ui/btn_orange", Text.Key("USE_KEY"), use ?? (static () => Task.CompletedTask), 46)
        {
            Name = "UseKeyButton",
            Size = new Vector2(460, 116),
            Y = -272,
            Interactable = use is not null && vault.CurrentValue > 0,
        };
        Add(new PopupPanel(Text.Key(isFull ? "VAULT_FULL_TITLE" : "VAULT_TITLE"))
        {
            Size = new Vector2(780, 720),
            Content =
            {
                new Label(Text.Key(isFull ? "VAULT_FULL_SUBTITLE" : "VAULT_SUBTITLE"), TextLook.Faint, 28) { Y = 248, MaxWidth = 640 },
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(704, 250),
                    Y = 88,
                    Clips = true,
                    Content =
                    {
                        new Image("fx/rays", 420) { Light = true, Alpha = 0.2f },
                        Amount,
                        new Label(LeaguePerks.Tell("LEAGUE_ADDS_X", amount - vault.CurrentValue), TextLook.Light, 28) { Y = -92, MaxWidth = 640 },
                    },
                },
                Filling(vault),
                new Row
                {
                    Y = -168,
                    Spacing = 14,
                    Content =
                    {
                        new Image("vault/key", 72),
                        new Label(keys switch { 0 => Text.Key("NO_VAULT_KEY"), 1 => Text.Key("ONE_VAULT_KEY"), _ => Text.Key("X_VAULT_KEYS", ("AMOUNT", $"{keys}")) }, TextLook.DarkBold, 28) { MaxWidth = 540 },
                    },
                },
                Button,
            },
        });
        Add(m_Sticker);
        Amount.CurrencyCountTo(0, amount, COUNT_SECONDS, Ease.OutQuad);
    }

    public Button Button { get; }

    private Label Amount { get; } = new("", TextLook.Hero, 135) { Name = "VaultAmount", Y = 14, MaxWidth = 660 };

    private static Node Filling(VaultData vault)
    {
        var bar = new ProgressBar(590) { ShowsText = false };
        bar.SetProgress(vault.CurrentValue, Math.Max(1, vault.MaxValue));
        return new Node
        {
            Y = -86,
            Content =
            {
                new Image("ui/level_mark", 92) { X = -296 },
                new Label($"{vault.Level}", TextLook.Light, 38) { X = -296 },
                new Node { Position = new Vector2(49, -12), Content = { bar } },
                new Label(Text.Key("VAULT_LEVEL", ("LEVEL", $"{vault.Level}")), TextLook.DarkBold, 24) { Pivot = Anchors.Left, Position = new Vector2(-246, 26), MaxWidth = 230 },
                new Label(Text.Key("VAULT_HOLDS", ("AMOUNT", Amounts.StringFormatCurrencyWithoutSymbol(vault.MaxValue))), TextLook.Faint, 24) { Pivot = Anchors.Right, Position = new Vector2(342, 26), MaxWidth = 340 },
            },
        };
    }
}

/// <summary>How many times everything counts just now, and for how long. Not there when it counts once.</summary>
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
        TimeEvents.OnSecondPassed += Refresh;
        Refresh();
    }

    protected override void OnDisable() => TimeEvents.OnSecondPassed -= Refresh;

    private void Refresh()
    {
        m_Face.Active = VaultManager.Instance.MultiplierValue > 1;
        m_Times.Text = $"×{VaultManager.Instance.MultiplierValue}";
        m_Left.Text = Times.FormatTimeSeconds(VaultManager.Instance.MultiplierTimeLeft);
    }
}
