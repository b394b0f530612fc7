using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftTrain;

/// <summary>
/// A wagon with its load. The player can unload only the front wagon; the others are locked until it is their turn. Wagons that have gone
/// out of sight are loaded again and used at the end of the train.
/// </summary>
internal sealed class Wagon : Node, IGamePoolable
{
    private const float GROWS_SECONDS = 0.2f, DONE = 0.2f;
    private const float FALL = 700, FALL_SECONDS = 0.66f, FALL_TURN = -50, LOCK_HEIGHT = 204;
    private const float SUM_TYPE = 46, THING_TYPE = 34;

    /// <summary>Amounts of chips and of board money from which on they are shortened.</summary>
    private const long SHORT_CHIPS = 100_000, SHORT_MONEY = 10_000;
    private const float WHEEL = 25, WHEEL_APART = 72, WHEEL_HEIGHT = 32;

    private readonly RollingOfferController m_Train;
    private readonly Node m_Load = new() { Name = "Load" }, m_Tickets;
    private readonly Image m_Body = new() { Pivot = Anchors.Bottom, Y = -6 };
    private readonly Label m_TicketCount = new("", TextLook.Light, 28) { Position = new Vector2(24, -16) };
    private readonly Image m_Rays = new("fx/rays", 620) { Y = 220, Light = true, Tint = "#FFD27A", Alpha = 0 };
    private readonly Image m_Front = new("chain/wagon_ember") { Pivot = Anchors.Bottom, Y = -6, Alpha = 0 };
    private readonly Image m_Lock = new("icons/lock", 66) { X = -112 };
    private readonly Image m_Check = new("icons/check", 72) { Y = -54, Scale = Vector2.Zero };
    private readonly Image m_Arrow = new("icons/arrow_right", 34) { Position = new Vector2(148, -54) };
    private readonly Image[] m_Wheels = [new("chain/wheel", 56), new("chain/wheel", 56)];
    private readonly Label m_Amount = new("", ShopLooks.Gilt, SUM_TYPE)
    { Name = "WagonAmount", Y = 112, Size = new Vector2(230, 112), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true, LineHeight = 1.05f };
    private readonly Button m_Button;
    private readonly RoundButton m_Info;

    /// <param name="take">Unloads the wagon.</param>
    /// <param name="explain">Explains what is in the wagon.</param>
    public Wagon(RollingOfferController train, Func<Wagon, Task> take, Action<Wagon> explain)
    {
        m_Train = train;
        m_Tickets = new Node { Position = new Vector2(108, 206), Content = { new Image("chain/token", 62), m_TicketCount } };
        m_Button = new Button("ui/btn_orange", "", () => take(this), 40) { Size = new Vector2(250, 92), Y = -54 };
        var body = new PressArea(() => explain(this)) { Name = "WagonInfo", ComesLast = true, Size = new Vector2(280, 250), Y = 160 };
        m_Info = new RoundButton("ui/btn_round_blue", "icons/info", () => explain(this), 54) { Y = WHEEL_HEIGHT };
        Add([m_Rays, m_Load, m_Body, m_Front, .. m_Wheels, m_Amount, body, m_Tickets, m_Check, m_Arrow, m_Button, m_Info, m_Lock]);
        m_Arrow.TweenX(160, 0.6f, Ease.InOutSine).Forever(Rounds.Yoyo);
        (m_Wheels[0].Position, m_Wheels[1].Position) = (new Vector2(-WHEEL_APART, WHEEL_HEIGHT), new Vector2(WHEEL_APART, WHEEL_HEIGHT));
    }

    public OfferData Offer { get; private set; } = new();

    public bool InUse { get; set; }

    public void InitPoolable() => InUse = true;

    public void ResetPoolable()
    {
        InUse = false;
        foreach (var part in (Node[])[this, m_Load, m_Tickets, m_Rays, m_Front, m_Amount, m_Check, m_Lock, .. m_Wheels]) Tween.Kill(part);
        m_Load.Clear();
    }

    /// <summary>Fills the wagon with an offer, and locks it.</summary>
    public void Load(OfferData offer)
    {
        (Offer, Name, m_Button.Name, m_Info.Name) = (offer, $"Wagon{offer.Index}", $"TakeWagon{offer.Index}", $"WagonInfo{offer.Index}");
        var tickets = m_Train.Offer.BonusMeter.MultiplyProgress(offer.BonusMeterTokenAmount);
        m_TicketCount.Text = $"+{tickets}";
        m_Tickets.Active = tickets > 0 && m_Train.Offer.BonusMeter.Current is not null;
        m_Body.Show("chain/wagon_" + TrainColours.Of(m_Train.Offer.Look.Colour, offer.Index));
        m_Lock.Show("icons/lock");
        (m_Lock.Y, m_Lock.Rotation) = (LOCK_HEIGHT, 0);
        m_Load.Active = m_Amount.Active = m_Button.Active = m_Lock.Active = m_Info.Active = true;
        m_Arrow.Active = offer.Index < m_Train.Offer.Offers.Count - 1;
        (m_Rays.Alpha, m_Front.Alpha, m_Load.Alpha, m_Amount.Alpha, m_Arrow.Alpha, Alpha) = (0, 0, 1, 1, 1, 1);
        (m_Load.Scale, m_Tickets.Scale, m_Check.Scale) = (Vector2.One, Vector2.One, Vector2.Zero);
        m_Button.Text = "";
        Refresh();
        m_Button.Interactable = false;
    }

    /// <summary>Whether the button announces an advert.</summary>
    public bool ShowsAdvert { get; private set; }

    /// <summary>The contents of the wagon. They don't belong to the player yet.</summary>
    public IReadOnlyList<Prize> Goods => Offer.IsFree ? Offer.Rewards : Product?.Contents ?? [];

    /// <summary>The middle of the load, in world coordinates.</summary>
    public Vector2 LoadPosition => ToWorld(new Vector2(0, 210));
    public Vector2 TicketPosition => m_Tickets.WorldPosition;

    private ShopProduct? Product => ShopManager.Instance.GetProductByPackageId(Offer.PackageId);

    /// <summary>Updates the load and the button, since prices and adverts may arrive at any time.</summary>
    public void Refresh()
    {
        if (m_Load.Children.Count == 0) Fill();
        var hasAdvert = Offer.ClaimWithAds && RollingOfferController.HasAdvert;
        if (ShowsAdvert == hasAdvert && !m_Button.Text.IsEmpty && Offer.IsFree) return;
        ShowsAdvert = hasAdvert;
        m_Button.Paint(hasAdvert ? "ui/btn_blue" : "ui/btn_orange");
        m_Button.Icon = Offer.IsFree ? hasAdvert ? "icons/screen" : null : "icons/play_money";
        m_Button.Text = !Offer.IsFree ? Product?.PriceString ?? ShopProduct.NO_PRICE : Text.Key(hasAdvert ? "WATCH" : "FREE");
    }

    /// <summary>Unlocks the wagon when it is its turn.</summary>
    /// <param name="isNews">False if the wagon was already unlocked when the popup opened. In that case nothing is animated.</param>
    /// <param name="scale">The scale to which the wagon grows.</param>
    public void Open(bool isNews, float scale)
    {
        Refresh();
        m_Button.Interactable = true;
        if (!isNews)
        {
            (Scale, m_Front.Alpha, m_Rays.Alpha, m_Lock.Active) = (new Vector2(scale), 1, 0.75f, false);
            return;
        }
        SoundManager.Instance.PlaySound(SoundNames.UNLOCK);
        m_Lock.Show("icons/unlock");
        m_Lock.TweenY(m_Lock.Y - FALL, FALL_SECONDS, Ease.InBack).OnComplete(() => m_Lock.Active = false);
        m_Lock.TweenRotation(FALL_TURN, FALL_SECONDS, Ease.OutQuad);
        m_Front.TweenAlpha(1, GROWS_SECONDS, Ease.Linear);
        m_Rays.TweenAlpha(0.75f, FALL_SECONDS, Ease.Linear);
        this.TweenScale(scale, GROWS_SECONDS, Ease.OutSine);
    }

    /// <summary>Removes the load.</summary>
    /// <param name="isNews">False if the wagon was already empty when it came into sight. In that case nothing is animated.</param>
    /// <param name="memory">The opacity of the picture of the load that stays in the wagon; 0 for none.</param>
    public void Empty(bool isNews, float memory)
    {
        m_Lock.Active = m_Button.Active = false;
        (m_Info.Active, m_Arrow.Alpha) = (memory > 0, DONE);
        if (!isNews)
        {
            (m_Load.Alpha, m_Amount.Alpha, m_Tickets.Active, m_Check.Scale) = (memory, memory, false, Vector2.One);
            return;
        }
        m_Load.TweenScale(0, 0.25f, Ease.InBack).OnComplete(() =>
        {
            (m_Load.Scale, m_Load.Alpha) = (Vector2.One, 0);
            m_Load.TweenAlpha(memory, 0.6f, Ease.Linear);
        });
        m_Tickets.TweenScale(0, 0.33f, Ease.InBack);
        m_Amount.TweenAlpha(memory, 0.25f, Ease.Linear).Replacing();
        foreach (var part in (Node[])[m_Rays, m_Front]) part.TweenAlpha(0, 0.25f, Ease.Linear).Replacing();
        m_Check.TweenScale(1, 0.5f, Ease.OutBack);
    }

    /// <summary>Rolls to the next place, even if the wagon is still moving. The wheels turn with it.</summary>
    public void Roll(float x, float seconds, Ease ease, float delay = 0)
    {
        var turn = (X - x) / WHEEL * (180 / MathF.PI);
        this.TweenX(x, seconds, ease).Delay(delay).Replacing();
        foreach (var wheel in m_Wheels) wheel.TweenRotation(wheel.Rotation + turn, seconds, ease).Delay(delay).Replacing();
    }

    private void Fill()
    {
        var goods = Goods;
        for (var i = 0; i < Math.Min(goods.Count, 3); i++)
        {
            var (picture, width) = goods[i].Type switch
            {
                Prize.CHIPS => ("shop/chips_2", 236f),
                Prize.BOARD_MONEY => ("shop/money_2", 236f),
                _ => (Reward.Preview(goods[i]).Type.Picture, 150f),
            };
            var part = goods.Count == 1 ? 1 : 0.72f;
            m_Load.Add(new Image(picture, width * part)
            { Pivot = Anchors.Bottom, Position = new Vector2((i - (Math.Min(goods.Count, 3) - 1) / 2f) * 96, 158) });
        }
        m_Amount.Text = Text.MarkedBy(() => string.Join(" + ", goods.Select(static prize => WordsOf(Reward.Preview(prize)).Value)));
        m_Amount.Type = goods.Any(static prize => Reward.Preview(prize).Type.IsThing) ? THING_TYPE : SUM_TYPE;
    }

    private static Text WordsOf(Reward goods) => goods.Type.IsThing ? goods.Words
        : Amounts.FormatNumber(goods.Amount, goods.Type == RewardType.Chips ? SHORT_CHIPS : SHORT_MONEY);
}
