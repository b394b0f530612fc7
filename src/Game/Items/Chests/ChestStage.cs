using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>The chest on a rug in a dark garden. The only light comes from the chest.</summary>
internal sealed class ChestStage : Node
{
    private const float MOVE_SECONDS = 0.4f;

    private static readonly Colour m_Warm = "#FFB85A80";

    /// <summary>The opening sounds of better chests, by tag.</summary>
    private static readonly Dictionary<string, string> m_Openings = new()
    {
        [ItemTags.GOLDEN_CHEST] = SoundNames.GOLDEN_CHEST_OPENING,
        [ItemTags.EPIC_LUCKY_CHEST] = SoundNames.GOLDEN_CHEST_OPENING,
        [ItemTags.CLUB_CHEST_OF + "gold"] = SoundNames.GOLDEN_CHEST_OPENING,
        [ItemTags.DIAMOND_CHEST] = SoundNames.DIAMOND_CHEST_OPENING,
        [ItemTags.LEGENDARY_LUCKY_CHEST] = SoundNames.DIAMOND_CHEST_OPENING,
        [ItemTags.CLUB_CHEST_OF + "diamond"] = SoundNames.DIAMOND_CHEST_OPENING,
        [ItemTags.CLUB_CHEST_OF + "ruby"] = SoundNames.DIAMOND_CHEST_OPENING,
        [ItemTags.CLUB_CHEST_OF + "emerald"] = SoundNames.DIAMOND_CHEST_OPENING,
    };

    private readonly PuppetView m_Chest = new("chest");
    private readonly TurningRays m_Rays = new(1800, secondsAround: 40) { Alpha = 0 };
    private readonly Node m_Ground;
    private readonly Node m_Burst = new();

    private readonly string m_Opening;

    public ChestStage(ItemData chest)
    {
        m_Opening = chest.TagNames.Select(m_Openings.GetValueOrDefault).LastOrDefault(static sound => sound is not null) ?? SoundNames.NORMAL_CHEST_OPENING;
        var light = Colour.TryParse(chest.TitleTopGradient, out var own) ? own with { A = 170 } : m_Warm;
        m_Ground = new Node
        {
            Content =
            {
                new Image("table/rug", 1240) { Y = 12 },
                new Image("fx/glow") { Size = new Vector2(1300, 460), Scaling = Scaling.Stretched, Light = true, Tint = light, Y = 20 },
            },
        };
        m_Chest.Puppet.Dress(chest.AnimatedAssetIdentifier);
        m_Chest.Puppet.Play("empty");
        m_Chest.Puppet.Happened += Sound;
        Add(m_Ground, m_Rays, m_Chest, Inside, m_Burst, m_Chest.Front);
        Place(-330, 1.28f);
    }

    /// <summary>The layer for what rises out of the chest, behind the chest's front.</summary>
    public Node Inside { get; } = new();

    /// <summary>The chest's pictures, including those that are visible only while it is open.</summary>
    public IEnumerable<string> Pictures => m_Chest.Puppet.Pictures;

    /// <summary>The point from which rewards rise.</summary>
    public Vector2 Opening => ToLocal(m_Chest.PointInWorld("inside"));

    public void Fall()
    {
        m_Chest.Puppet.Play("intro");
        SoundManager.Instance.PlaySound(m_Opening);
    }

    public void Open()
    {
        m_Chest.Puppet.Play("open");
        m_Rays.TweenAlpha(0.5f, 0.3f).Delay(0.39f);
    }

    /// <summary>Moves the chest back a little, so that there is room above it.</summary>
    public void MakeRoom() => Move(-400, 1.12f, 0.25f);

    public void Throw() => m_Chest.Puppet.Play("open_short");

    public void Close(bool isShown)
    {
        m_Chest.Puppet.Play("close");
        Move(-452, 0.82f, 0.22f);
        if (!isShown) m_Chest.TweenAlpha(0, MOVE_SECONDS);
    }

    private void Place(float y, float scale) => (m_Ground.Y, m_Chest.Y, m_Chest.Scale) = (y, y, new Vector2(scale));

    private void Move(float y, float scale, float rays)
    {
        m_Ground.TweenY(y, MOVE_SECONDS, Ease.InOutQuad);
        m_Chest.TweenY(y, MOVE_SECONDS, Ease.InOutQuad);
        m_Chest.TweenScale(scale, MOVE_SECONDS, Ease.InOutQuad);
        m_Rays.TweenAlpha(rays, MOVE_SECONDS).Replacing();
    }

    private void Sound(string moment)
    {
        switch (moment)
        {
            case "land":
                SoundManager.Instance.PlaySound(SoundNames.CHEST_LAND, oneShot: true);
                break;
            case "unlock":
                SoundManager.Instance.PlaySound(SoundNames.CHEST_UNLOCK);
                break;
            case "open":
                SoundManager.Instance.PlaySound(SoundNames.CHEST_OPEN);
                m_Burst.Y = Opening.Y + 100;
                m_Burst.Add(Celebration.Burst(new Vector2(420, 60)));
                break;
        }
    }
}
