using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>The lock in front of a table that isn't open to the player yet. When the lock opens, it falls out of the window.</summary>
public sealed class TableLock : Node
{
    /// <summary>The number of seconds after which an opened lock is out of sight.</summary>
    public const float SECONDS = 1.6f;

    private readonly Node m_Chains = new();
    private readonly Padlock m_Body;

    public TableLock(int level, bool hasChains = true)
    {
        if (hasChains)
            foreach (var (x, y, turn) in ((float, float, float)[])[(-126, 84, -35), (126, 84, 35), (-124, -72, 30), (124, -72, -30)])
            {
                m_Chains.Add(new Image("lobby/chain", 164) { Position = new Vector2(x, y), Rotation = turn });
                m_Chains.Add(new Image("wheel/pin", 36) { Position = new Vector2(MathF.CopySign(186, x), y > 0 ? 124 : -107) });
            }
        m_Body = new Padlock
        {
            Content =
            {
                new Frame("ui/tag")
                {
                    Size = new Vector2(134, 48),
                    Y = -96,
                    Tint = "#F2C264",
                    Content = { new Label(Text.Key("LEVEL_X", ("LEVEL", $"{level}")), TextLook.DarkBold, 26) { MaxWidth = 118 } },
                },
            },
        };
        Add(m_Chains);
        Add(m_Body);
    }

    /// <summary>Shakes the lock, to show that the table isn't open to the player.</summary>
    public void Rattle() => m_Body.TweenShake(6, 0, 0.25f, 2);

    /// <param name="isHeard">Whether the lock sounds. It only does so when the tables open to a new player.</param>
    public void Open(bool isHeard)
    {
        m_Body.Open();
        foreach (var part in m_Chains.Children)
        {
            part.TweenX(part.X * 2, 0.3f, Ease.InQuad).Delay(0.1f);
            part.TweenAlpha(0, 0.2f, Ease.Linear).Delay(0.2f);
        }
        m_Body.Fall(0.5f);
        if (!isHeard) return;
        this.DelayedAction(static () => SoundManager.Instance.PlaySound(SoundNames.UNLOCK, oneShot: true), 0.75f);
        this.DelayedAction(static () => SoundManager.Instance.PlaySound(SoundNames.UNLOCK_JINGLE, oneShot: true), 0.9f);
    }
}
