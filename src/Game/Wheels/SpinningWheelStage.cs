using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.SideGames;
using Quillfern.Game.Wheels.Shop;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>One wheel with its scenery and buttons. The server has booked the prize before the wheel turns.</summary>
internal sealed class SpinningWheelStage : Node
{
    private const float FADE_SECONDS = 0.25f;
    private const float SIGN = 459, BESIDE = 400;

    /// <summary>
    /// The height of a wheel with a title while it rests or turns, and the lower one from which a wheel leaves room for the prize.
    /// </summary>
    private const float BELOW_TITLE = -57.5f, SUNK = -533;

    /// <summary>Seconds for a look at the winning slice, until the wheel has made enough room for the prize, and for the way back.</summary>
    private const float LOOK_SECONDS = 0.75f, UNTIL_BANNER = 0.5f, PRIZE_LEAVES_SECONDS = 0.233f, BACK_SECONDS = 0.5f;
    private const float COMES_SECONDS = 1, NEARER = 1.22f;

    /// <summary>
    /// The second shade over the lobby, behind a prize of the daily wheel. The words below the banner stand in front of a table's name there.
    /// </summary>
    private const float PRIZE_SHADE = 0.68f;
    private const float SLIDE_SECONDS = 0.66f, SLIDE = 800;
    private const float LIGHT_SHAKE = 3;
    private const string MORE = "GOLDEN_WHEEL_TIMES";

    /// <summary>If the wheel hasn't landed after this many seconds, the prize is shown anyway.</summary>
    private const float LONGEST_TURN = 15;

    private static readonly Dictionary<string, (string Title, float Shake)> m_Wins = new()
    {
        [SpinningWheelSliceData.BIG] = ("WHEEL_BIG_WIN", 5),
        [SpinningWheelSliceData.MEGA] = ("WHEEL_MEGA_WIN", 8),
        [SpinningWheelSliceData.ULTRA] = ("JACKPOT_WIN", 12),
    };

    private readonly SpinningWheelItem m_Wheel;
    private readonly Func<bool> m_Ended;
    private readonly SpinningWheelView m_View;
    private readonly SpinButton m_Button;
    private readonly Node m_Group, m_Corners, m_Beams, m_Machine;
    private readonly Label m_Words = new("", TextLook.Plain, 28) { Name = "WheelNote", MaxWidth = 500 };
    private readonly Frame m_Note, m_Sign;
    private readonly float m_AtRest;
    private readonly SpinBonus m_Bonus;
    private readonly Blocker m_Behind;

    /// <summary>Lights the button while Mr Halvestra says what it is for.</summary>
    private readonly Image m_Spot = new("fx/glow", 500) { Light = true, Tint = "#FFD890", Alpha = 0, Layer = UiLayers.Effects };
    private readonly List<Reward> m_Won = [];

    /// <summary>Figures that cheer beside the wheel. The daily and the golden wheel have none.</summary>
    private readonly Mascot[] m_Hosts;

    /// <summary>The figures, and the theme's pictures in the lower corners.</summary>
    private readonly Node[] m_Beside;

    /// <summary>The pause of the button after a prize, since a second press on the prize must not spend the next token.</summary>
    private readonly Haste m_Seen = new();
    private bool m_IsPlaying, m_IsPressed, m_HasLeft;

    /// <param name="ended">Called when the player has seen a prize. Returns whether they stay at this wheel.</param>
    public SpinningWheelStage(SpinningWheelItem wheel, Action close, Func<bool> ended)
    {
        (m_Wheel, m_Ended) = (wheel, ended);
        (Stretch, Alpha) = (0, 0);
        m_AtRest = wheel.Title.Length > 0 ? BELOW_TITLE : 0;
        m_View = new SpinningWheelView(wheel) { Name = "Wheel", Scale = new Vector2(wheel.Title.Length > 0 ? 0.9f : 1) };
        m_Button = new SpinButton(Spin, wheel) { Haste = m_Seen };
        m_Beams = new WinBeams(Own(wheel.Theme?.BeamColour, "#FFE0A0")) { Active = false };
        m_Machine = new Node { Y = m_AtRest, Content = { m_Beams, m_View } };
        m_Note = new Frame("ui/label") { Size = new Vector2(540, 60), Y = -492, Content = { m_Words } };
        m_View.Hub.Add(m_Button, m_Spot);
        m_Sign = new Frame("ui/title_sign")
        {
            Size = new Vector2(620, 92),
            Y = SIGN,
            Active = wheel.Title.Length > 0,
            Content = { new Label(wheel.Title.Length > 0 ? Text.Key(wheel.Title) : default, TextLook.Title, 46) { Y = 2, MaxWidth = 420 } },
        };
        m_Group = new Node
        {
            Content =
            {
                new Image("fx/glow", 1500) { Light = true, Tint = Own(wheel.Theme?.GlowColour, "#FFB85A50"), Y = -40 },
                m_Machine,
                m_Sign,
                m_Note,
            },
        };
        m_Hosts = wheel.IsForTokens
            ? [new Mascot("host", new Vector2(380, 575)), new Mascot("robin", new Vector2(240, 375))] : [];
        m_Group.Add(m_Hosts);
        m_Group.Add(m_Bonus = new SpinBonus(wheel));
        var help = () => WheelHelp.Show(wheel);
        // In front of the lobby, the buttons would cover those in the lobby's corners.
        m_Corners = !wheel.IsDaily ? new SceneCorners("Wheel", help, close) : new Node
        {
            Y = 345,
            Content =
            {
                new RoundButton("ui/btn_round_blue", "icons/help", help) { Name = "WheelHelp", X = -BESIDE },
                new CloseButton(close, 104) { Name = "CloseWheel", X = BESIDE },
            },
        };
        Add(m_Behind = new Blocker());
        // The daily wheel stands where the player has been. The other wheels are at the fair.
        if (!wheel.IsDaily)
            Add(new Image(Own(wheel.Theme?.Background, "scenes/fair"))
            { Stretch = 0, Scaling = Scaling.Cover, Tint = Own(wheel.Theme?.BackgroundColour, Colour.White) });
        m_Beside = wheel.IsForTokens ? [.. m_Hosts, .. AddCorners(wheel.Theme)] : m_Hosts;
        Add(m_Group);
        (wheel.IsDaily ? m_Group : this).Add(m_Corners);
        Refresh();
    }

    /// <summary>The number of the slice under the flipper.</summary>
    public int SliceUnderFlipper => m_View.SliceUnderFlipper;

    /// <summary>
    /// Whether the player can't leave: from the request for a spin until its prize has been shown, and while the golden wheel is being introduced.
    /// </summary>
    public bool IsLocked => !m_Corners.Active;

    /// <summary>Whether a prize is shown. The player's counters are then in sight, so that the prize can fly there.</summary>
    public bool ShowsPrize
    {
        get;
        private set
        {
            field = value;
            // In wide windows, the counters need the sign's place.
            if (value) m_Sign.TweenAlpha(0, FADE_SECONDS).Replacing();
            else m_Sign.TweenAlpha(1, FADE_SECONDS).Delay(BACK_SECONDS).Replacing();
            Tween.To(m_Behind, static shade => shade.Dims, static (shade, dims) => shade.Dims = dims, value ? PRIZE_SHADE : 0, FADE_SECONDS).Replacing();
            PopupEvents.OnCurrentOpenPopupUpdated.Raise(PopupManager.Instance.Top);
        }
    }

    /// <summary>Speeds up the wheel, or closes the prize that is shown. A press anywhere does this.</summary>
    public void GoOn()
    {
        m_IsPressed = true;
        m_View.Hurry();
    }

    /// <summary>Lets the wheel come to its place and into the light, and what is beside it with it.</summary>
    public void Come()
    {
        m_View.Brighten();
        foreach (var coming in (Node[])[m_View, .. m_Beside])
        {
            var scale = coming.Scale;
            coming.Scale *= NEARER;
            coming.TweenScale(scale, COMES_SECONDS, Ease.InOutQuint).Replacing();
        }
    }

    /// <summary>Shows this golden wheel in place of the daily one. Its sign comes forward, and a text says what is better here.</summary>
    /// <param name="before">The slices of the daily wheel.</param>
    /// <param name="under">The slice at which the daily wheel has stopped.</param>
    public void TurnGolden(IReadOnlyList<SpinningWheelSliceData> before, int under)
    {
        m_View.BeginAt(before, under);
        m_View.Darken();
        m_IsPlaying = true;
        m_Corners.Active = m_Note.Active = m_Bonus.Active = m_IsPressed = false;
        Refresh();
        Run(Introduce());
    }

    /// <summary>Lets the prizes that haven't flown yet fly to the lobby's counters, which are in sight again.</summary>
    public void Leave()
    {
        m_HasLeft = true;
        foreach (var reward in m_Won) Fly(reward);
        m_Won.Clear();
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        m_Group.Scale = new Vector2(WindowShape.Grown);
        m_Bonus.Position = WindowShape.IsTall ? new Vector2(536, 310) : new Vector2(740, 210);
        foreach (var (i, host) in m_Hosts.Index()) host.Position = new Vector2((2 * i - 1) * (WindowShape.IsTall ? 540 : 640), -470);
    }

    protected override void OnStart()
    {
        this.TweenAlpha(1, FADE_SECONDS);
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Hear(InventoryEvents.OnInventoryUpdated, Refresh);
        HearAny(PopupEvents.OnPopupOpened, MakeRoomForTips);
        HearAny(PopupEvents.OnPopupClosed, MakeRoomForTips);
        MakeRoomForTips();
    }

    /// <summary>
    /// Hides what is beside the wheel while Mr Halvestra explains something, since he is one of the figures there. Afterwards all of it
    /// returns from the sides.
    /// </summary>
    private void MakeRoomForTips()
    {
        var areHere = !PopupManager.Instance.IsPopupOpen<TipPopup>();
        var isExplained = m_Wheel.IsDaily && PopupManager.Instance.Top is TipPopup { Tip: TipId.DailySpinningWheelIntroduction };
        m_Spot.TweenAlpha(isExplained ? 0.7f : 0, isExplained ? 0.5f : 0.1f).Replacing();
        // Everything has to be at its place before it is hidden, even if one explanation follows the other.
        if (!areHere) Tween.Complete(m_Beside);
        foreach (var thing in m_Beside.Where(thing => thing.Active != areHere))
        {
            thing.Active = areHere;
            if (!areHere) continue;
            (var place, thing.X, thing.Alpha) = (thing.X, thing.X + MathF.CopySign(SLIDE, thing.WorldPosition.X), 0);
            thing.TweenX(place, SLIDE_SECONDS, Ease.OutQuart).Id(m_Beside);
            thing.TweenAlpha(1, SLIDE_SECONDS, Ease.OutQuart).Id(m_Beside);
        }
    }

    private static void Fly(Reward reward) => (reward.Type.IsThing ? reward : reward with { Sound = SoundNames.SPINNING_WHEEL_CHIPS_APPEAR }).Fly();

    private Node[] AddCorners(SpinningWheelThemeData? theme)
    {
        Node[] corners =
        [
            new RemotePicture(theme?.Left?.TextureUrl ?? "") { Anchor = Anchors.BottomLeft },
            new RemotePicture(theme?.Right?.TextureUrl ?? "") { Anchor = Anchors.BottomRight, Pivot = Anchors.BottomLeft, Scale = new Vector2(-1, 1) },
        ];
        Add(corners);
        return corners;
    }

    /// <summary>Returns a theme's colour, or the usual one if the theme has none.</summary>
    private static Colour Own(string? colour, Colour usual) => Colour.TryParse(colour, out var own) ? own : usual;

    /// <summary>Returns the name of a theme's picture, or of the usual one if the theme has none.</summary>
    internal static string Own(GraphicData? picture, string usual) => DownloadManager.DrawingOf(picture?.TextureUrl ?? "", usual);

    private async Task Spin()
    {
        m_Corners.Active = false;
        SpinDone? spin = null;
        try
        {
            if (m_Wheel.CanSpin || await GetToken()) spin = await SpinningWheelManager.Instance.Spin(m_Wheel);
        }
        finally
        {
            // Without a turn, the player can leave again, even after a fault.
            if (spin is null) m_Corners.Active = true;
        }
        if (spin is null) return;
        var slice = m_Wheel.Config.Slices.ElementAtOrDefault(spin.SliceIndex);
        var (title, shake) = m_Wins.GetValueOrDefault(slice?.WinType ?? "", ("WHEEL_WIN", 0));
        var reward = Reward.Of(spin.Reward!, Text.Key(title));
        Reward[] all = [reward, .. m_Wheel.Boosters.Select(static booster => Reward.Of(booster, Text.Key("SPIN_BONUS")))];
        if (m_HasLeft)
        {
            foreach (var won in all) PopupManager.Instance.Show(won);
            return;
        }
        m_Won.AddRange(all);
        m_IsPlaying = true;
        Refresh();
        Run(Play(slice, reward, shake));
    }

    /// <summary>
    /// Buys a single turn, if the merchant sells those. Otherwise he offers packs of tokens, and the player has to press again. Returns
    /// whether the wheel can turn now.
    /// </summary>
    private async Task<bool> GetToken()
    {
        if (m_Wheel.Product is { } product) return await ShopManager.Instance.PurchaseForUse(product, "wheel", () => !m_HasLeft);
        await SpinPackOffer.Open(isAtWheel: m_Wheel.IsForTokens);
        return false;
    }

    private IEnumerator Play(SpinningWheelSliceData? slice, Reward reward, float shake)
    {
        m_Note.Active = false;
        var over = new Blocker(0, GoOn);
        Add(over);
        if (slice is not null)
        {
            SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_SPIN_BUTTON_CLICK);
            m_View.Spin(m_Wheel.Config.Slices.ToList().IndexOf(slice));
            var longest = new Seconds(LONGEST_TURN);
            yield return new Until(() => m_View.HasLanded || longest.IsOver());
        }
        SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_LANDS);
        m_Beams.Active = true;
        m_Bonus.Give();
        foreach (var host in m_Hosts) host.Play("cheer");
        yield return new Seconds(LOOK_SECONDS);

        if (shake > 0)
        {
            SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_SHOW_JACKPOT);
            m_Group.TweenShake(shake, 0, 0.5f, 3);
            m_Group.Add(Celebration.Burst(new Vector2(1300, 120)));
        }
        m_Machine.TweenY(SUNK, 0.83f, Ease.InOutQuart);
        ShowsPrize = true;
        yield return new Seconds(UNTIL_BANNER);

        var prize = new Image(reward.Type.Icon) { Size = new Vector2(200), Y = 318, Scale = Vector2.Zero };
        prize.TweenScale(1, 0.33f, Ease.OutBack);
        var banner = new WinBanner(reward, closes: m_Wheel.IsConversion) { Y = 90 };
        m_Group.Add(prize, banner);
        yield return new Seconds(WinBanner.COUNT_SECONDS);
        m_Group.TweenShake(LIGHT_SHAKE, 0, 0.33f, 3);
        if (!reward.Type.IsThing && m_Won.Remove(reward)) Fly(reward with { From = banner.WorldPosition });
        // Earlier presses were meant for the wheel. Only now does the banner ask for one.
        m_IsPressed = false;
        yield return new Until(() => m_IsPressed);

        // The pause counts from this press on, so that players who press only once can soon go on.
        m_Seen.Begin(Haste.LONG);
        over.Destroy();
        ShowsPrize = false;
        m_Bonus.Leave();
        // The golden wheel closes with its prize.
        if (!m_Wheel.IsConversion)
        {
            foreach (var gone in (Node[])[banner, prize]) gone.TweenScale(0, PRIZE_LEAVES_SECONDS, Ease.InQuad).Replacing().OnComplete(gone.Destroy);
            SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_MOVE_BACK);
            m_Beams.Active = false;
            m_Machine.TweenY(m_AtRest, 0.4f, Ease.InOutQuart).Replacing();
            m_View.Rest();
            yield return new Seconds(BACK_SECONDS);
        }
        m_IsPlaying = false;
        if (!m_Ended())
        {
            yield return new Seconds(2 * FADE_SECONDS);
            m_Group.Active = false;
            yield break;
        }
        m_Corners.Active = m_Note.Active = true;
        Refresh();
    }

    private IEnumerator Introduce()
    {
        var over = new Blocker(0, GoOn);
        Add(over);
        (m_Sign.Y, m_Sign.Scale) = (0, Vector2.Zero);
        m_Sign.TweenScale(1.5f, 0.5f, Ease.OutBack);
        yield return OrPress(0.9f);
        m_View.Brighten();
        m_Sign.TweenScale(1, 0.4f, Ease.InOutSine).Replacing();
        m_Sign.TweenY(SIGN, 0.4f, Ease.InQuart).OnComplete(() => m_Group.TweenShake(8, 0, 0.33f, 3));
        yield return OrPress(0.6f);
        foreach (var word in (string[])["GOLDEN_WHEEL_JACKPOT", MORE])
        {
            if (word != MORE || m_Wheel.IsFivefold)
            {
                var banner = new Label(Text.Key(word), TextLook.Hero, 130) { Scale = Vector2.Zero, Y = m_AtRest, MaxWidth = 1500 };
                m_Group.Add(banner);
                banner.TweenScale(1, 0.4f, Ease.OutExpo);
                yield return OrPress(0.9f);
                banner.TweenScale(0, 0.17f, Ease.InQuart).OnComplete(banner.Destroy);
            }
            m_Group.TweenShake(8, 0, 0.33f, 3);
            m_Group.Add(Celebration.Burst(new Vector2(1300, 120)));
            if (word == MORE) m_View.Grow();
            else m_View.ShowBest();
            yield return OrPress(0.9f);
        }
        over.Destroy();
        m_IsPlaying = false;
        m_Corners.Active = m_Note.Active = m_Bonus.Active = true;
        Refresh();
    }

    /// <summary>Waits for some seconds, or until a press anywhere.</summary>
    private Until OrPress(float seconds)
    {
        var wait = new Seconds(seconds);
        return new Until(() => m_IsPressed || wait.IsOver());
    }

    private void Refresh()
    {
        m_Button.Refresh(m_IsPlaying);
        m_Words.Text = m_Wheel switch
        {
            { IsDaily: true, CanSpin: true } => Text.Key("DAILY_WHEEL_NOTE"),
            { IsDaily: true } => Text.Key("DAILY_WHEEL_NEXT", ("TIME", Times.FormatTimeSeconds(SpinningWheelManager.Instance.GetDailySpinCooldownTimeLeft()))),
            { IsConversion: true, IsFivefold: true } => Text.Key("GOLDEN_WHEEL_NOTE"),
            { IsConversion: true } or { CanSpin: true } => Text.Key("TOKEN_WHEEL_NOTE"),
            _ => Text.Key("TOKEN_WHEEL_EMPTY"),
        };
    }
}
