/*
 * Shows one mission list as a sign with an icon, a title and a line for its state. A press only
 * hands the sign to the callback from the constructor; the selected look changes when SetSelected
 * is called. The state line is worked out anew from the controller in the constructor, on enabling
 * and when the claimable missions change.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Missions;

/// <summary>A sign on the signpost, which leads to one page of the notice board.</summary>
internal sealed class MissionsTabView : Pressable
{
    public const float HEIGHT = 108;

    private const float WIDTH = 262, GROWS = 30;
    private const float SECONDS = 0.2f;

    /// <summary>
    /// Where the texts begin, from the left edge. They begin close to the icon, because the sign is pointed and leaves little room for the
    /// upper line of the title.
    /// </summary>
    private const float TEXT = 90;

    private static readonly TextLook m_TitleLook = TextLook.Light with { Name = "Sign", OutlineWidth = 0.12f };
    private static readonly TextLook m_StateLook = TextLook.Soft with { Name = "SignState", Top = "#FFE2B8", Bottom = "#FFE2B8" };

    private readonly Action<MissionsTabView> m_Select;
    private readonly Frame m_Wood = new("ui/sign_arrow") { Stretch = 0 };
    private readonly Label m_State;

    public MissionsTabView(MissionController controller, MissionSide side, Action<MissionsTabView> select)
    {
        (Controller, Side, m_Select) = (controller, side, select);
        (Name, Pivot, Size) = (controller.Name, Anchors.Left, new Vector2(WIDTH, HEIGHT));
        // Must exist before the node below takes it as a child and before Refresh writes to it.
        m_State = new Label("", m_StateLook, 22) { Pivot = Anchors.Left, Position = new Vector2(TEXT, -28), MaxWidth = 126 };
        Add(m_Wood);
        Add(new Node
        {
            Anchor = Anchors.Left,
            Content =
            {
                new Image(side.Icon) { Size = new Vector2(64), X = 52 },
                new Label(side.Title, m_TitleLook, 24)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(TEXT, 14),
                    Size = new Vector2(146, 56),
                    Wraps = true,
                    LineHeight = 1.05f,
                },
                m_State,
            },
        });
        Refresh();
    }

    public MissionController Controller { get; }

    public MissionSide Side { get; }

    /// <summary>
    /// Swaps the picture and the look of the state line at once; only the size can glide.
    /// </summary>
    public void SetSelected(bool selected, bool animate)
    {
        m_Wood.Picture = Stage.Current.Host.Pictures[selected ? "ui/sign_arrow_on" : "ui/sign_arrow"];
        m_State.Look = selected ? TextLook.Gold : m_StateLook;
        // The pivot is at the left edge, so a selected sign extends to the right, from 262 to 292.
        var size = new Vector2(WIDTH + (selected ? GROWS : 0), HEIGHT);
        // A resize that is still running would otherwise overwrite the new size, even when that is
        // set without animation.
        Tween.Kill(this);
        if (animate) Tween.To(this, static tab => tab.Size, static (tab, to) => tab.Size = to, size, SECONDS, Ease.OutBack);
        else Size = size;
    }

    protected override void OnPress() => m_Select(this);

    protected override void OnEnable()
    {
        Hear(MissionEvents.OnClaimablesChanged, Refresh);
        // Catches up with claims made before the sign was enabled.
        Refresh();
    }

    /// <summary>
    /// The first case that fits wins, so an ended list says so even if all its missions are
    /// claimed. An empty list would count as completed without the check for more than zero
    /// missions; it shows "0 / 0", and three claimed of five show "3 / 5".
    /// </summary>
    private void Refresh() => m_State.Text = Controller.HasEnded ? Text.Key("HUNT_ENDED")
        : Controller.Missions.Count > 0 && Controller.ClaimedCount == Controller.Missions.Count ? Text.Key("COMPLETED")
        : $"{Controller.ClaimedCount} / {Controller.Missions.Count}";
}
