using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>The merchant cheers and hands over the goods one after the other. A press skips the current pause.</summary>
internal sealed class ThanksScene : Node
{
    private const float UNTIL_FLIGHT = 0.8f;
    private const float SECONDS = 2.6f;

    private readonly Label m_Amount = new("", TextLook.Hero, 132) { Name = "ThanksAmount", Y = -344, MaxWidth = 1200 };
    private readonly Label m_Name = new("", TextLook.Light, 30) { Y = -444, MaxWidth = 900 };
    private readonly Image m_Picture = new() { Size = new Vector2(400, 320), Y = -40 };

    /// <param name="isPurseOpen">Whether both counters are shown in the corner, so that the title needs to move aside.</param>
    public ThanksScene(bool isPurseOpen)
    {
        var merchant = new Mascot("merchant", new Vector2(300, 420)) { Y = -92, Scale = new Vector2(1.02f) };
        merchant.Play("cheer");
        Add(new Image("fx/rays", 1900) { Y = 120, Light = true, Tint = "#FFD27A", Alpha = 0.5f });
        Add(new Image("fx/glow", 1300) { Y = 80, Light = true, Tint = "#FFB84A", Alpha = 0.55f });
        Add(merchant);
        Add(new Image("shop/tray") { Y = -172 });
        Add(merchant.Front);
        Add(m_Picture);
        Add(new Label(Text.Key("THANK_YOU"), TextLook.Title, 80) { Position = new Vector2(isPurseOpen ? 140 : 0, 436), MaxWidth = 1200 });
        Add(m_Amount);
        Add(m_Name);
        Add(Celebration.Burst(new Vector2(900, 60)));
    }

    /// <summary>Whether the player has ended the current pause by a press.</summary>
    public bool IsPressed { get; private set; }

    public void GoOn() => IsPressed = true;

    public IEnumerator HandOver(PurchaseThanks thanks, Action ended)
    {
        foreach (var reward in thanks.Goods)
        {
            Show(reward, thanks.Goods.Count == 1 ? thanks.Picture : null);
            yield return Pause(UNTIL_FLIGHT);
            reward.Fly();
            yield return Pause(SECONDS - UNTIL_FLIGHT);
        }
        ended();
    }

    private Until Pause(float seconds)
    {
        var pause = new Seconds(seconds);
        IsPressed = false;
        return new Until(() => IsPressed || pause.IsOver());
    }

    private void Show(Reward reward, string? picture)
    {
        m_Amount.Text = reward.Sum;
        m_Name.Text = reward.Type.Name;
        m_Picture.Picture = Stage.Current.Host.Pictures[picture ?? reward.Type.Picture];
        foreach (var node in (Node[])[m_Amount, m_Picture])
        {
            node.Scale = new Vector2(0.5f);
            node.TweenScale(1, 0.33f, Ease.OutBack);
        }
    }
}
