using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <summary>A sign of a card: a lucky one, or a field with a prize.</summary>
internal sealed class ScratchSign : Node
{
    private static readonly string[] m_Names = ["star", "clover", "bell", "mushroom", "leaf", "moon", "acorn", "house", "lantern", "feather"];

    /// <summary>Seconds until all signs that match have grown and settled, one after the other.</summary>
    private const float UNTIL_LIT = 0.9f;

    private readonly Node m_Lit = new()
    {
        Active = false,
        Content = { new Frame("ui/frame_lit") { Size = new Vector2(192, 212) }, new Image("fx/glow", 300) { Light = true, Tint = "#FFC25E90" } },
    };
    private readonly Image m_Picture;
    private readonly Label m_Prize;
    private readonly Row m_Printed;

    /// <param name="picture">The sign's picture, from <see cref="PicturesOf"/>.</param>
    public ScratchSign(ScratchNumber number, string picture, bool isLucky)
    {
        Number = number;
        m_Picture = new Image(picture, isLucky ? 140 : 112) { Y = isLucky ? 0 : 26 };
        m_Prize = new Label("", TextLook.DarkBold, 36) { MaxWidth = 180 };
        Add(m_Lit, m_Picture, m_Printed = new Row { Y = -66, Spacing = 6, Content = { m_Prize } });
        if (number.Field is { } prize) Print(prize);
    }

    public ScratchNumber Number { get; }

    /// <summary>
    /// Chooses a picture for each sign of a card. Servers may have more signs than there are pictures. A lucky sign then has its picture for
    /// itself, since any other sign with this picture would seem to win.
    /// </summary>
    public static Dictionary<int, string> PicturesOf(ScratchedCard card)
    {
        var (pictures, lucky) = (new Dictionary<int, string>(), new HashSet<long>());
        foreach (var (isLucky, id) in card.LuckyNumbers.Select(static sign => (true, sign.Id)).Concat(card.Numbers.Select(static sign => (false, sign.Id))))
        {
            if (pictures.ContainsKey(id)) continue;
            var picture = (uint)id % m_Names.Length;
            while (lucky.Count < m_Names.Length && lucky.Contains(picture)) picture = (picture + 1) % m_Names.Length;
            if (isLucky) lucky.Add(picture);
            pictures[id] = $"signs/{m_Names[picture]}";
        }
        return pictures;
    }

    /// <summary>Whether enough of the sign is uncovered for it to count.</summary>
    public bool IsFree { get; set; }

    /// <summary>Whether the sign matches another one.</summary>
    public bool IsLit { get; set; }

    /// <summary>Highlights the sign, since it matches another one. Its picture grows for a moment.</summary>
    public void Light()
    {
        m_Lit.Active = true;
        m_Prize.Look = TextLook.Title;
        m_Picture.TweenScale(1.5f, 0.15f, Ease.OutQuad).Replacing()
            .OnComplete(() => m_Picture.TweenScale(1.1f, 0.25f, Ease.OutBack).Replacing());
    }

    /// <summary>Lets the sign grow and shrink twice whenever it has its turn, again and again.</summary>
    /// <param name="turn">The index of the sign's turn. Signs that match have it together.</param>
    public void Pulse(int turn, int turns)
    {
        const float BEAT = 0.3f, TURN = 4 * BEAT;
        var beats = new Sequence().Interval(turn * TURN);
        foreach (var scale in (ReadOnlySpan<float>)[1.2f, 1.1f, 1.2f, 1.1f]) beats.Append(m_Picture.TweenScale(scale, BEAT, Ease.InOutCubic));
        beats.Interval((turns - 1 - turn) * TURN).Of(m_Picture).Forever().Delay(UNTIL_LIT);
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
