using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

/// <param name="Coin">The coin that opens such a card.</param>
public sealed record ScratchCardToSee(ItemData Coin) : IPopupArguments<ScratchCardPreview>;

/// <summary>Shows a card of the kiosk as large as it will be on the counter. A press anywhere closes it.</summary>
public sealed class ScratchCardPreview : BasePopup<ScratchCardToSee>
{
    public override float Dims => 0.8f;

    protected override Node Build() => new ScratchCardLarge(Arguments.Coin, Hide);
}

internal sealed class ScratchCardLarge : Node
{
    private readonly Node m_Card;

    public ScratchCardLarge(ItemData coin, Action close)
    {
        Stretch = 0;
        var look = ScratchCardManager.LookOf(coin);
        Add(new Blocker(0, close));
        Add(m_Card = new Node
        {
            Content =
            {
                new Image("fx/rays", 1700) { Light = true, Alpha = 0.22f },
                new ScratchCardView(look, new ScratchCoinUsed { Jackpot = coin.JackpotAt(UserManager.Instance.Information.Level) }),
                new Image("scratch/coin_" + look, 360) { Y = -60 },
            },
        });
        Add(new CloseButton(close, 104) { Name = "ClosePreview", Anchor = Anchors.TopRight, Position = new Vector2(-24, -16) });
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Card.Scale = new Vector2(WindowShape.Grown);
}
