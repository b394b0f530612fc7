using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The page of a mania, with its mirror ball. A press on a note shows the gift for that mission.</summary>
internal sealed class ManiaMissionsView : MissionsView, IKeepsState
{
    private const float WIDTH = 1172;

    private readonly GiftPanel m_Gift = new() { Position = new Vector2(376, -172) };
    private readonly MissionsEnd m_End = new() { Size = new Vector2(WIDTH, 484), Y = -172, Active = false };
    private readonly DestinationButton m_Play;
    private readonly Image m_Glow = new("fx/glow", 560) { Position = new Vector2(-40, 48), Light = true, Tint = "#C8A8FF", Alpha = 0 };
    private readonly string m_Title;
    private Mission? m_Selected;

    /// <param name="first">The mission that is selected first. If null, this is the first one on the page.</param>
    public ManiaMissionsView(ManiaMissionController mania, Mission? first)
        : base(mania, new MissionListView(mania, NoteShape.Mania, new Vector2(736, 484)) { Position = new Vector2(-218, -172) })
    {
        (m_Title, m_Selected) = (mania.Group.LanguageKey, first);
        m_Play = new DestinationButton("ui/btn_orange", Text.Key(mania.Group.ActionText), () => mania.WayTo(mania.Missions[0]), 42)
        {
            Name = "PlayManiaButton",
            Leave = PopupManager.Instance.Hide<MissionCollectionPopup>,
            Size = new Vector2(340, 108),
            Position = new Vector2(286, -74)
        };
        Add(new Frame("ui/frame_panel")
        {
            Size = new Vector2(WIDTH, 296),
            Y = 235,
            Content =
            {
                new Node
                {
                    Stretch = new Edges(5),
                    Clips = true,
                    Content =
                    {
                        new Image("fx/glow", 760) { Position = new Vector2(-330, 10), Light = true, Tint = "#8A5AE0A0" },
                        new Image("fx/glow", 700) { Position = new Vector2(420, -40), Light = true, Tint = "#FF6FB0A0" },
                        new Image("fx/rays", 900) { Position = new Vector2(0, 60), Light = true, Alpha = 0.5f },
                        new DriftingPicture(mania.Game?.Picture ?? "lobby/pile_3", new Vector2(280, 250)) { Position = new Vector2(-390, -10) },
                        m_Glow,
                        new BallLights(),
                    },
                },
                new Label(Text.Key(mania.Group.LanguageKey), TextLook.Title, 62) { Position = new Vector2(304, 74), MaxWidth = 436 },
                new CountdownLabel(TextLook.Light, 28, () =>
                    mania.HasEnded ? Text.Key("HUNT_ENDED") : Times.ShortFormatTimeUntilEnd(mania.SecondsLeft)) { Position = new Vector2(230, 10) },
                m_Play,
                new Image("missions/mirror_ball", 236) { Position = new Vector2(-40, 48) },
            },
        });
        Add(List);
        Add(m_Gift);
        Add(m_End);
    }

    public override void Explain(InfoBalloon help) => HelpMessage.ShowIn(help, Text.Key(m_Title), Text.Key("MANIA_HELP"), HelpPages.MANIAS);

    protected override void Fill()
    {
        m_Selected ??= Controller.Missions[0];
        // The area lies on the note's paper, and under its button.
        foreach (var note in List.Notes) note.Insert(1, new PressArea(() => Select(note.Mission), rim: 8) { Stretch = 0 });
        Refresh();
    }

    protected override void Refresh()
    {
        m_Gift.Show(m_Selected!);
        // Only one button stands out at a time.
        var waits = Controller.ClaimableCount > 0;
        m_Play.Paint(waits ? "ui/btn_green" : "ui/btn_orange");
        m_Play.IsArmed = !waits;
        foreach (var note in List.Notes) note.IsLit = note.Mission == m_Selected;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_Glow.TweenAlpha(0.5f, 1).Replacing().OnComplete(() => m_Glow.TweenAlpha(1, 1, Ease.InOutSine).Forever(Rounds.Yoyo));
        Hear(MissionEvents.OnListsChanged, End);
    }

    /// <summary>Shows that the mania is over if it ends while the page is open.</summary>
    private void End()
    {
        if (!Controller.HasEnded) return;
        (List.Active, m_Gift.Active, m_Play.Active, m_End.Active) = (false, false, false, true);
        m_End.Show(Text.Key(m_Title), Text.Key(Controller.ClaimedCount == Controller.Missions.Count ? "COMPLETED" : "MANSION_HUNT_TRY_AGAIN_NEXT_TIME"));
    }

    void IKeepsState.Succeed(Node before) =>
        m_Selected = ((ManiaMissionsView)before).m_Selected is { } mission ? Controller.GetMission(mission.MissionId) : null;

    private void Select(Mission mission)
    {
        m_Selected = mission;
        Refresh();
    }
}
