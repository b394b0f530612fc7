using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Missions;

/// <summary>A picture of a mania's game that drifts slowly.</summary>
internal sealed class DriftingPicture : Node
{
    private const float SECONDS = 15;

    private static readonly (Vector2 Place, float Size, float Lean)[] m_Stops =
        [(new(50, 25), 0.9f, 2.5f), (new(65, -25), 1.1f, -2.5f), (new(0, 0), 1, 0), (new(-55, 30), 0.9f, -2.5f), (new(-80, -32.5f), 1.1f, 2.5f),
            (new(0, 0), 1, 0)];

    private readonly Image m_Picture;

    public DriftingPicture(string picture, Vector2 size) => Add(m_Picture = new Image(picture) { Size = size });

    protected override void OnEnable() => Run(Drift());

    private IEnumerator Drift()
    {
        while (true)
        {
            foreach (var (place, size, lean) in m_Stops)
            {
                m_Picture.TweenPosition(place, SECONDS, Ease.InOutSine).Replacing();
                m_Picture.TweenScale(size, SECONDS, Ease.InOutSine);
                m_Picture.TweenRotation(lean, SECONDS, Ease.InOutSine);
                yield return new Seconds(SECONDS);
            }
        }
    }
}
