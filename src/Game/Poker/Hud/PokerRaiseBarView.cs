using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// Lets the player choose how much to raise. The written amount is what counts, since the slider can't reach every amount exactly.
/// </summary>
public sealed class PokerRaiseBarView : Node
{
    private readonly Frame m_Panel = new("ui/frame_panel") { Stretch = 0 };
    private readonly Label m_Title = new(Text.Key("PUT_IN"), TextLook.Soft, 24);
    private readonly Label m_Chosen = new("", TextLook.Gold, 40) { Name = "RaiseAmount" };
    private readonly RoundButton m_Minus, m_Plus;
    private readonly Slider m_Slider;
    private readonly Button m_HalfPotButton, m_PotButton, m_AllInButton;
    private BetCalculator m_Steps = new(1, 0, 0);
    private TurnOffer m_Offer = new(0, 0, 0, 0, 0, 1);
    private bool m_IsPlacing;

    public PokerRaiseBarView()
    {
        Active = false;
        m_Minus = new RoundButton("ui/btn_round_blue", "icons/minus", () => Step(isUp: false)) { Name = "RaiseLess" };
        m_Plus = new RoundButton("ui/btn_round_blue", "icons/plus", () => Step(isUp: true)) { Name = "RaiseMore" };
        m_Slider = new Slider(0, 1, 0, Slide) { Name = "RaiseSlider", Step = 0, StepByKey = Step };
        // After a press on the slider, the arrow keys move its knob, and no longer the cursor in the chat.
        m_Slider.AddComponent(new PointerEvents { Pressed = _ => Stage.Current.Keyboard.Focus(m_Slider) });
        m_HalfPotButton = Preset("ui/btn_blue_small", "HALF_POT", () => Choose(PotPart(0.5)));
        m_PotButton = Preset("ui/btn_blue_small", "POT", () => Choose(PotPart(1)));
        m_AllInButton = Preset("ui/btn_red_small", "ALL_IN", () => Choose(m_Offer.MostRaise));
        Add(m_Panel, m_Title, m_Chosen, m_Slider, m_Minus, m_Plus, m_HalfPotButton, m_PotButton, m_AllInButton);
    }

    /// <summary>The chips to put in now, the call included.</summary>
    public long Amount { get; private set; }

    /// <summary>Raised with the new amount when it has changed.</summary>
    public event Action<long>? OnRaiseBarValueChanged;

    public void Show(TurnOffer offer)
    {
        m_Offer = offer;
        m_Steps = new BetCalculator(offer.Unit, offer.LeastRaise, offer.MostRaise);
        m_HalfPotButton.Interactable = IsBetween(PotPart(0.5));
        m_PotButton.Interactable = IsBetween(PotPart(1));
        Amount = 0;
        Choose(offer.LeastRaise);
        Active = true;
        Alpha = 0;
        this.TweenAlpha(1, 0.25f, Ease.Linear).Replacing();
    }

    public void Hide() => Active = false;

    /// <summary>Chooses the next higher or the next lower amount that the slider offers.</summary>
    public void Step(bool isUp) => Choose(isUp ? m_Steps.Above(Amount) : m_Steps.Below(Amount));

    /// <summary>
    /// Arranges the controls as a strip across the whole width in tall windows, and as a panel over the answers in wide ones.
    /// </summary>
    public void Place(bool isTall)
    {
        if (isTall) PlaceInStrip();
        else PlaceInPanel();
    }

    private static Button Preset(string picture, string text, Action press) =>
        new(picture, Text.Key(text), press, 26) { Name = text, Size = new Vector2(130, 64) };

    private bool IsBetween(long amount) => amount > m_Offer.LeastRaise && amount < m_Offer.MostRaise;
    private long PotPart(double part) => (long)Math.Round(m_Offer.Pot * part);

    private void Slide(double part)
    {
        if (!m_IsPlacing) SetAmount(m_Steps.GetRaiseBarStep((float)part));
    }

    /// <summary>Sets an exact amount and moves the slider to it.</summary>
    private void Choose(long amount)
    {
        m_IsPlacing = true;
        m_Slider.Value = m_Steps.GetPercentage(amount);
        m_IsPlacing = false;
        SetAmount(amount);
    }

    private void SetAmount(long amount)
    {
        if (amount == Amount) return;
        if (Amount > 0) SoundManager.Instance.PlaySound(amount > Amount ? SoundNames.RAISEBAR_INCREASE : SoundNames.RAISEBAR_DECREASE);
        Amount = amount;
        Highlight();
        m_Chosen.Text = Amounts.Written(amount);
        OnRaiseBarValueChanged.Raise(amount);
    }

    /// <summary>Lights the button whose amount is chosen, even if the player has chosen it with the slider.</summary>
    private void Highlight()
    {
        m_HalfPotButton.Paint(Amount == PotPart(0.5) ? "ui/btn_green_small" : "ui/btn_blue_small");
        m_PotButton.Paint(Amount == PotPart(1) ? "ui/btn_green_small" : "ui/btn_blue_small");
        m_AllInButton.Paint(Amount == m_Offer.MostRaise ? "ui/btn_green_small" : "ui/btn_red_small");
    }

    /// <summary>The amount is between "−" and "+", so that a press that misses "+" reaches neither the slider nor "All in".</summary>
    private void PlaceInPanel()
    {
        (m_Title.Anchor, m_Title.Pivot, m_Title.Position, m_Title.Type) = (Anchors.Top, Anchors.Centre, new Vector2(0, -25), 22);
        (m_Chosen.Anchor, m_Chosen.Pivot, m_Chosen.Position, m_Chosen.Type, m_Chosen.MaxWidth) =
            (Anchors.Top, Anchors.Centre, new Vector2(0, -58), 40, 260);
        Put(m_Minus, -173, 60, new Vector2(94));
        Put(m_Plus, 173, 60, new Vector2(94));
        Put(m_Slider, 0, 2, new Vector2(222, 26));
        (m_Slider.KnobSize, m_Slider.Overhang) = (80, 22);
        Button[] presets = [m_HalfPotButton, m_PotButton, m_AllInButton];
        for (var i = 0; i < presets.Length; i++)
        {
            Put(presets[i], (i - 1) * 138, -64, new Vector2(130, 64));
            presets[i].Label.Type = 26;
        }
    }

    private void PlaceInStrip()
    {
        (m_Title.Anchor, m_Title.Pivot, m_Title.Position, m_Title.Type) = (Anchors.TopLeft, Anchors.Left, new Vector2(36, -36), 28);
        (m_Chosen.Anchor, m_Chosen.Pivot, m_Chosen.Position, m_Chosen.Type, m_Chosen.MaxWidth) = (Anchors.TopLeft, Anchors.Left, new Vector2(36, -78), 46, 230);
        Put(m_Minus, -608, 0, new Vector2(120));
        Put(m_Plus, 180, 0, new Vector2(120));
        Put(m_Slider, -214, 0, new Vector2(604, 34));
        (m_Slider.KnobSize, m_Slider.Overhang) = (116, 30);
        Button[] presets = [m_HalfPotButton, m_PotButton, m_AllInButton];
        for (var i = 0; i < presets.Length; i++)
        {
            Put(presets[i], 356 + i * 222, 0, new Vector2(206, 88));
            presets[i].Label.Type = 36;
        }
    }

    private static void Put(Node node, float x, float y, Vector2 size) => (node.Position, node.Size) = (new Vector2(x, y), size);
}
