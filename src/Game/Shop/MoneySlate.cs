using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Shop;

/// <summary>
/// The merchant's slate, with the player's play money. If the player lacks money for something, the slate says when they can afford it.
/// </summary>
internal sealed class MoneySlate : Node
{
    private const float SECONDS_TO_ANSWER = 3;

    private readonly Label m_Amount = new("", ShopLooks.Gilt, 54) { Name = "PlayMoney", Pivot = Anchors.Left, Position = new Vector2(-44, 14), MaxWidth = 180 };
    private readonly Label m_First = ShopLooks.Words("", ShopLooks.Chalk, 22, 290, 44);
    private readonly Label m_Second = ShopLooks.Words("", ShopLooks.Chalk, 20, 290, 30);
    private Routine? m_Answer;

    public MoneySlate()
    {
        Size = new Vector2(322, 214);
        Add(new Frame("ui/frame_slate") { Stretch = 0 });
        Add(new Label(Text.Key("YOUR_PLAY_MONEY"), ShopLooks.Chalk, 24) { Y = 68, MaxWidth = 280 });
        Add(new Image("icons/play_money", 64) { Position = new Vector2(-84, 14) });
        Add(m_Amount);
        Add(m_First);
        Add(m_Second);
        (m_First.Name, m_First.Y) = ("SlateNote", -42);
        (m_Second.Y, m_Second.Alpha) = (-78, 0.75f);
        Write();
    }

    /// <summary>Shows for a few seconds how much the player lacks for a price, and when the purse will contain enough.</summary>
    public void Answer(int price)
    {
        if (ShopManager.Instance.Purse is not { } purse) return;
        m_Answer?.Stop();
        m_First.Text = Text.Key("PLAY_MONEY_MISSING", ("AMOUNT", PlayPurse.Write(price - purse.Cents)));
        m_Second.Text = purse.DaysUntil(price) switch
        {
            null => default,
            1 => Text.Key("PLAY_MONEY_TOMORROW"),
            { } days => Text.Key("PLAY_MONEY_DAYS", ("DAYS", $"{days}")),
        };
        m_Answer = Run(WriteLater());
    }

    protected override void OnEnable() => Hear(ShopEvents.OnPurseChanged, Write);

    private IEnumerator WriteLater()
    {
        yield return new Seconds(SECONDS_TO_ANSWER);
        Write();
    }

    private void Write()
    {
        var purse = ShopManager.Instance.Purse;
        m_Amount.Text = purse is null ? "" : PlayPurse.Write(purse.Cents);
        m_First.Text = purse?.Growth() ?? default;
        // If there is no second line, the first one may use its room.
        var isFull = purse is null || purse.Cents >= purse.Most;
        (m_First.Size, m_First.Y) = (new Vector2(290, isFull ? 70 : 44), isFull ? -56 : -42);
        m_Second.Text = isFull ? default : Text.Key("PLAY_MONEY_AT_MOST", ("AMOUNT", PlayPurse.Write(purse!.Most)));
    }
}
