using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>A mirror ball above the lobby's cards while a mania is on, with the time that is left.</summary>
internal sealed class HUBManiaDiscoBall : Node, IUpdate
{
    /// <summary>
    /// The least distance between the ball and the window's upper edge. Any closer, the ball would cover the purse and what hangs below the
    /// purse.
    /// </summary>
    private const float UNDER_PURSE = 400;

    /// <summary>
    /// The ball's place between the purse and the menu in tall windows, measured from the middle of the upper edge. The player's letters hang
    /// below this place. Their cords pass on both sides of the time that is left.
    /// </summary>
    private static readonly Vector2 m_BesidePurse = new(428, -72);

    /// <summary>The plate's colour on the last day, the same as that of the merchant's offers that end soon.</summary>
    private static readonly Colour m_LastDay = "#FFA79A";

    private readonly ManiaTime m_Time = DataPairManager.HasInstance ? DataPairManager.Instance.GetRecord<ManiaTime>(ManiaTime.KEY) : new();
    private readonly Image m_Glow = new("fx/glow", 330) { Light = true, Tint = "#C8A8FF", Alpha = 0.5f };
    private readonly Label m_Left = new("", TextLook.Light, 26) { X = 12, MaxWidth = 154 };
    private readonly Image m_Picture = new("missions/mirror_ball", 132);
    private readonly Frame m_Plate;
    private readonly Node m_Ball;
    private bool m_IsOn, m_IsLeaving;

    public HUBManiaDiscoBall()
    {
        m_Plate = new Frame("ui/label") { Size = new Vector2(196, 46), Content = { new Image("icons/clock", 44) { X = -92 }, m_Left } };
        Add(m_Ball = new PressArea(Open)
        {
            Name = "DiscoBall",
            Active = false,
            Content = { m_Glow, m_Picture, m_Plate },
        });
    }

    /// <summary>In tall windows the purse is larger and may need the room above the cards.</summary>
    public void Update()
    {
        var top = Stage.Current.Screen.Canvas.Y / 2;
        var isBeside = WindowShape.IsTall && WorldPosition.Y > top - UNDER_PURSE;
        m_Ball.Position = isBeside ? ToLocal(m_BesidePurse + new Vector2(0, top)) : default;
        // In that place, the plate with the time is beside the ball, not in front of it.
        m_Ball.Size = isBeside ? new Vector2(332, 100) : new Vector2(196, 150);
        (m_Picture.Scale, m_Glow.X) = (new Vector2(isBeside ? 0.74f : 1), m_Picture.X = isBeside ? -90 : 0);
        m_Plate.Position = isBeside ? new Vector2(68, 0) : new Vector2(0, -52);
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Refresh);
        HearAny(SceneLoadEvents.OnStartLoadScene, Leave);
        HearAny(PopupEvents.OnPopupOpened, ShowTime);
        HearAny(PopupEvents.OnPopupClosed, ShowTime);
        m_Glow.TweenAlpha(1, 1, Ease.InOutSine).Forever(Rounds.Yoyo).Replacing();
        ShowTime();
        Refresh();
    }

    /// <summary>Hides the time behind popups. Below the sign of the daily wheel, it would seem to be the time that is left for the wheel.</summary>
    private void ShowTime() => m_Plate.Active = !PopupManager.Instance.IsAPopupOpen;

    private static void Open() => PopupManager.Instance.Show(new MissionBoard(
        ManiaMissions.Instance.Controllers.FirstOrDefault(static mania => mania.IsShown) ?? (MissionController)MissionCollectionManager.Instance.Daily));

    /// <summary>Lets the ball disappear as soon as the player leaves the lobby.</summary>
    private void Leave()
    {
        m_IsLeaving = true;
        Refresh();
    }

    private void Refresh()
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        SetDisco(!m_IsLeaving && m_Time.StartTime <= now && now < m_Time.EndTime);
        if (!m_IsOn) return;
        var left = m_Time.EndTime - now;
        var isLastDay = left < TimeManager.TIME_ONE_DAY_IN_SECONDS;
        m_Left.Text = Times.ShortFormatTimeUntilEnd(left);
        if (!isLastDay || Tween.Runs(m_Plate)) return;
        (m_Plate.Picture, m_Plate.Tint, m_Left.Look) = (Stage.Current.Host.Pictures["ui/tag"], m_LastDay, TextLook.DarkBold);
        m_Plate.TweenScale(1.06f, 0.6f, Ease.InOutSine).Forever(Rounds.Yoyo);
    }

    private void SetDisco(bool active)
    {
        if (active == m_IsOn) return;
        m_IsOn = active;
        if (active) (m_Ball.Active, m_Ball.Scale) = (true, Vector2.Zero);
        var pop = m_Ball.TweenScale(active ? 1 : 0, 0.15f, active ? Ease.OutBack : Ease.InBack).Delay(active ? 0.25f : 0).Replacing();
        if (!active) pop.OnComplete(() => m_Ball.Active = false);
    }
}
