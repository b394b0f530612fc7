using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>The chest of a past week. It shakes now and then until it is opened.</summary>
internal sealed class FairChest : Image
{
    private const float WIDTH = 400, ANGLE = 5, SECONDS = 0.1f, BETWEEN = 1.4f;
    private const int TIMES = 3;

    private readonly bool m_Waits;

    public FairChest(CommunityChallengeResult result)
        : base(Fair.ChestOf(Fair.MetalOf(result)) + (result is { IsEarned: true, IsChestClaimable: false } ? "_open" : ""), WIDTH) =>
        (m_Waits, Alpha) = (result.IsChestClaimable, result.IsEarned ? 1 : 0.5f);

    protected override void OnStart()
    {
        if (m_Waits) Run(Shake());
    }

    private IEnumerator Shake()
    {
        while (true)
        {
            for (var i = 0; i < TIMES; i++)
                foreach (var angle in (float[])[-ANGLE, ANGLE, 0])
                {
                    this.TweenRotation(angle, SECONDS, Ease.OutQuad).Replacing();
                    yield return new Seconds(SECONDS);
                }
            yield return new Seconds(BETWEEN);
        }
    }
}
