using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Lobby.Levels;

/// <param name="Level">The level reached.</param>
/// <param name="Chips">The chips that the new levels have paid. They are already in the purse.</param>
public sealed record LevelUp(int Level, long Chips) : IPopupArguments<LevelUpPopup>
{
    /// <summary>The other prizes of the new levels.</summary>
    public IReadOnlyList<Prize> Things { get; init; } = [];

    /// <summary>Keeps the chips out of the purse's counter until it is disposed. Null if the popup has to keep them out itself.</summary>
    public IDisposable? Held { get; init; }
}

/// <summary>Celebrates a new level, and shows what the level has brought.</summary>
public sealed class LevelUpPopup : BasePopup<LevelUp>
{
    private const int MOST_PRIZES = 3;
    private const float STEP = 344;

    private Node? m_Group;
    private Node? m_Seal, m_Light, m_Collect;
    private List<Node> m_Prizes = [];
    private IDisposable? m_Held;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.78f;

    protected override Node Build()
    {
        m_Seal = new Node
        {
            Y = 164,
            Content =
            {
                new Image("prizes/level_seal", 680),
                new Label(Text.Key(LevelManager.Instance.IsHighest(Arguments.Level) ? "HIGHEST_LEVEL" : "LEVEL"), TextLook.Title, 42)
                { Y = 98, MaxWidth = 216 },
                new Label(Arguments.Level.ToString(CultureInfo.InvariantCulture), TextLook.Hero, 160) { Name = "Level", Y = -16 },
            },
        };
        m_Prizes = [.. Prizes().Take(MOST_PRIZES)];
        var (leaves, sparks) = (Celebration.Burst(new Vector2(500, 120)), Celebration.Sparks(new Vector2(780, 560)));
        leaves.Y = sparks.Y = 150;
        m_Light = new Node
        {
            Y = 140,
            Content =
            {
                new Image("fx/glow", 1640) { Tint = "#FFC65A", Alpha = 0.42f, Light = true },
                new TurningRays(1500) { Alpha = 0.55f },
            },
        };
        m_Collect = new Button("ui/btn_orange", Text.Key(Arguments.Chips > 0 || Arguments.Things.Count > 0 ? "COLLECT" : "ONWARD"), Hide, 48)
        { Name = "CollectButton", IsArmed = true, Size = new Vector2(400, 120), Y = -416 };
        m_Group = new Node { m_Light, leaves, m_Seal, sparks, m_Collect };
        for (var i = 0; i < m_Prizes.Count; i++)
        {
            m_Prizes[i].Position = new Vector2((i - (m_Prizes.Count - 1) / 2f) * STEP, -224);
            m_Group.Add(m_Prizes[i]);
        }
        return new Node { Stretch = 0, Content = { Celebration.Rain(), m_Group } };
    }

    protected override void ReadOn() => Hide();

    protected override void Arrange() => m_Group?.Scale = new Vector2(WindowShape.Grown);

    /// <summary>Keeps the chips out of the purse's counter until the player collects them.</summary>
    protected override void OnShown()
    {
        m_Held?.Dispose();
        m_Held = Arguments.Held ?? Wallet.Instance.Hold(Arguments.Chips);
    }

    protected override void OnHidden()
    {
        if (Arguments.Chips == 0) m_Held?.Dispose();
        else new Reward(RewardType.Chips, "", Arguments.Chips, m_Held) { From = m_Prizes[0].Position * WindowShape.Grown }.Fly();
    }

    protected override void OnAppeared()
    {
        SoundManager.Instance.PlaySound(SoundNames.LEVEL_UP);
        m_Seal?.Scale = new Vector2(0.3f);
        m_Seal?.TweenScale(1, 0.5f, Ease.OutBack);
        m_Light?.Alpha = 0;
        m_Light?.TweenAlpha(1, 0.5f, Ease.Linear);
        foreach (var (i, prize) in m_Prizes.Index()) Pop(prize, 0.4f + i * 0.1f);
        Pop(m_Collect, m_Prizes.Count > 0 ? 0.4f : 0);
    }

    private static void Pop(Node? part, float delay)
    {
        part?.Scale = Vector2.Zero;
        part?.TweenScale(1, 0.33f, Ease.OutBack).Delay(delay);
    }

    private IEnumerable<Node> Prizes()
    {
        if (Arguments.Chips > 0)
            yield return Panel("icons/chips", "+" + Amounts.Written(Arguments.Chips), TextLook.Gold, Text.Key("CHIPS"));
        foreach (var thing in Arguments.Things.Select(Reward.Preview))
            yield return Panel(thing.Type.Picture, thing.Type.Name, TextLook.Gold, thing.Amount > 1 ? thing.Sum : Text.Key("RECEIVED"));
    }

    private static Frame Panel(string icon, Text name, TextLook look, Text about) => new("ui/frame_panel")
    {
        Size = new Vector2(320, 192),
        Content =
        {
            new Image(icon, 92) { Y = 34 },
            new Label(name, look, 30) { Y = -34, MaxWidth = 290 },
            new Label(about, TextLook.Soft, 22) { Y = -68, MaxWidth = 290 },
        },
    };
}
