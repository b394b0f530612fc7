using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>A panel beside a card that has been turned over, with the street's houses and the progress to the next one.</summary>
internal sealed class NextHouse : Frame
{
    private const int INN = 4;

    private readonly DrawnCard m_Card;
    private readonly long m_Owned;
    private readonly ProgressBar m_Bar = new(384, 40) { Y = 2 };
    private readonly Frame m_Ready = new("fx/ribbon")
    {
        Size = new Vector2(440, 108),
        Y = -142,
        Scale = new Vector2(0, 1),
        Content = { new Label(Text.Key("READY_TO_BUILD"), TextLook.Title, 34) { Y = 4, MaxWidth = 270 } },
    };

    /// <param name="owned">How many cards of the street the player has, including this one.</param>
    public NextHouse(DrawnCard card, long owned) : base("ui/frame_panel")
    {
        (m_Card, m_Owned, Size, Scale) = (card, owned, new Vector2(456, 310), Vector2.Zero);
        var built = new Row { Y = 90, Spacing = 4 };
        for (var i = 0; i <= INN; i++)
            built.Add(new Image(DrawnCard.DrawingOf(i == INN ? "board/inn" : "board/house_red"))
            {
                Size = new Vector2(76),
                Grey = i < card.Level ? 0 : 1,
                Alpha = i < card.Level ? 1 : 0.35f,
            });
        m_Bar.SetProgress(owned - 1, card.Needed);
        Add(built);
        Add(m_Bar);
        Add(new Label(Text.Key(card.Level < INN ? "CARDS_FOR_NEXT_HOUSE" : "CARDS_FOR_INN"), TextLook.Soft, 25) { Y = -50, MaxWidth = 410 });
        Add(m_Ready);
    }

    public void Leave() => this.TweenAlpha(0, 0.15f, Ease.Linear).OnComplete(Destroy);

    protected override void OnStart()
    {
        this.TweenScale(1, 0.33f, Ease.OutBack).Delay(0.1f);
        m_Bar.SetProgress(m_Owned - 1, m_Owned, m_Card.Needed, delay: 0.35f);
        if (m_Owned >= m_Card.Needed)
            m_Ready.TweenScale(1, 0.3f, Ease.OutBack).Delay(0.6f)
                .OnStart(static () => SoundManager.Instance.PlaySound(SoundNames.CARD_PACK_CARD_UPGRADE_AVAILABLE, oneShot: true));
    }
}
