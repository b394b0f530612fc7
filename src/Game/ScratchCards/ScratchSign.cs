using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>One of the twelve signs of a card: a lucky one, or a field with a prize.</summary>
internal sealed class ScratchSign : Node
{
    private static readonly string[] m_Names = ["star", "clover", "bell", "mushroom", "leaf", "moon", "acorn", "house", "lantern", "feather"];

    private readonly Node m_Lit = new()
    {
        Active = false,
        Content = { new Frame("ui/frame_lit") { Size = new Vector2(192, 212) }, new Image("fx/glow", 300) { Light = true, Tint = "#FFC25E90" } },
    };
    private readonly Image m_Picture;
    private readonly Label m_Prize;
    private readonly Row m_Printed;

    public ScratchSign(ScratchNumber number, bool isLucky)
    {
        Number = number;
        m_Picture = new Image($"signs/{m_Names[number.Id % m_Names.Length]}", isLucky ? 140 : 112) { Y = isLucky ? 0 : 26 };
        m_Prize = new Label("", TextLook.DarkBold, 36) { MaxWidth = 180 };
        Add(m_Lit, m_Picture, m_Printed = new Row { Y = -66, Spacing = 6, Content = { m_Prize } });
        if (!isLucky && number.Prize is { } prize) Print(prize);
    }

    public ScratchNumber Number { get; }

    /// <summary>Whether enough of the sign is uncovered for it to count.</summary>
    public bool IsFree { get; set; }

    public bool IsLit => m_Lit.Active;

    /// <summary>Highlights the sign, since it matches another one.</summary>
    public void Light()
    {
        if (IsLit) return;
        m_Lit.Active = true;
        m_Prize.Look = TextLook.Title;
        m_Picture.TweenScale(1.5f, 0.15f, Ease.OutQuad).OnComplete(() => m_Picture.TweenScale(1.1f, 0.25f, Ease.OutBack));
    }

    /// <summary>Lets the sign grow and shrink twice, again and again.</summary>
    public void Pulse()
    {
        var beats = new Sequence();
        foreach (var (scale, wait) in (ReadOnlySpan<(float, float)>)[(1.2f, 1.2f), (1.1f, 0), (1.2f, 0), (1.1f, 0)])
            beats.Append(m_Picture.TweenScale(scale, 0.3f, Ease.InOutCubic).Delay(wait));
        beats.Of(m_Picture).Forever();
    }

    /// <summary>Writes the prize of a field. Prizes other than chips have their picture beside the number.</summary>
    private void Print(Prize prize)
    {
        var reward = Reward.Preview(prize);
        m_Prize.Text = reward.Type == RewardType.Chips ? Amounts.ShortFormatNumber(reward.Amount, 1_000) : reward.Sum;
        if (reward.Type != RewardType.Chips) m_Printed.Insert(0, new Image(reward.Type.Icon) { Size = new Vector2(56) });
    }

    public void Dim() => this.TweenAlpha(0.45f, 0.33f);
}
