using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// A chest for which the player collects points. Chests that are reached and not yet opened shine and hop, and a press on any chest opens
/// the lowest of them. Otherwise a press shows what is in the pressed chest, unless it has been opened.
/// </summary>
internal sealed class LevelChest : Pressable
{
    private const float SECONDS_BETWEEN_HOPS = 3.2f;

    private readonly MissionController m_Controller;
    private readonly Action<LevelChest, ItemData> m_Tell;
    private readonly ItemData? m_Item;
    private readonly float m_Width, m_GrownWidth;
    private readonly Image m_Rays, m_Glow, m_Chest, m_Tick;
    private bool m_IsReady;

    /// <param name="grown">The chest's width while it can be opened.</param>
    /// <param name="tell">Shows what is in the chest.</param>
    public LevelChest(MissionController controller, AchievementLevelData level, float width, float grown, Action<LevelChest, ItemData> tell)
    {
        (m_Controller, Level, m_Width, m_GrownWidth, m_Tell) = (controller, level, width, grown, tell);
        m_Item = level.Chest;
        (Name, Pivot, Size) = ($"Chest{level.Level}", Anchors.Bottom, new Vector2(width, width * 0.85f));
        m_Rays = new Image("fx/rays", width * 1.7f) { Y = width * 0.42f, Light = true, Alpha = 0.7f };
        m_Glow = new Image("fx/glow", width * 1.8f) { Y = width * 0.4f, Light = true, Tint = "#FFC65A" };
        m_Chest = new Image(Picture) { Pivot = Anchors.Bottom };
        m_Tick = new Image("ui/tick_on", width * 0.26f) { Position = new Vector2(width * 0.4f, width * 0.2f) };
        Add(new Node { Anchor = Anchors.Bottom, Content = { m_Rays, m_Glow, new Image("items/shadow", width) { Y = width * 0.09f }, m_Chest, m_Tick } });
        Show();
    }

    public AchievementLevelData Level { get; }
    public bool IsReached => m_Controller.Achievement?.Progress >= Level.Target;

    private string Picture => MissionLook.DrawingOf(m_Item, Level.Claimed);

    public void Show()
    {
        m_IsReady = IsReached && !Level.Claimed;
        (m_Rays.Active, m_Glow.Active, m_Tick.Active) = (m_IsReady, m_IsReady, Level.Claimed);
        m_Chest.Show(Picture);
        var width = m_IsReady ? m_GrownWidth : m_Width;
        // The drawing has an empty margin below the chest.
        (m_Chest.Size, m_Chest.Y) = (new Vector2(width), -width * 0.06f);
    }

    protected override void OnEnable() => Run(Hop());

    protected override void OnPress()
    {
        if (m_Controller.CanClaimReward)
        {
            if (MissionClaims.Instance.IsOpeningChest) return;
            SoundManager.Instance.PlaySound(SoundNames.CHEST_UNLOCK);
            _ = MissionClaims.Instance.ClaimReward(m_Controller);
        }
        else if (!Level.Claimed && m_Item is not null) m_Tell(this, m_Item);
    }

    private IEnumerator Hop()
    {
        while (true)
        {
            yield return new Seconds(SECONDS_BETWEEN_HOPS);
            if (!m_IsReady) continue;
            var rest = m_Chest.Y;
            m_Chest.TweenY(rest + 16, 0.14f, Ease.OutQuad).OnComplete(() => m_Chest.TweenY(rest, 0.16f, Ease.InQuad));
        }
    }
}
