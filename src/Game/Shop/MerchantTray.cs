using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The merchant with the tray that hangs from his shoulders. The goods that he offers are added as further children.</summary>
internal sealed class MerchantTray : Node
{
    private const float BELOW = -700, RISE_SECONDS = 0.5f;

    public MerchantTray()
    {
        var merchant = new Mascot("merchant", new Vector2(300, 420)) { Y = -78, Scale = new Vector2(0.94f) };
        Add(merchant);
        Add(new Image("shop/strap", 170) { Position = new Vector2(-154, 28) });
        Add(new Image("shop/strap", 170) { Position = new Vector2(154, 28), Scale = new Vector2(-1, 1) });
        Add(new Image("shop/tray") { Y = -150 });
        Add(merchant.Front);
    }

    public void ComeUp()
    {
        Y = BELOW;
        this.TweenY(0, RISE_SECONDS, Ease.OutBack);
    }
}
