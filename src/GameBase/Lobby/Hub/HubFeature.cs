using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>
/// The large object on a card of the lobby, such as a pile of chips. While its picture is being downloaded, a loader is shown instead.
/// </summary>
public sealed class HubFeature : Node
{
    private static readonly Colour m_Shadow = "#0B152680";

    private readonly Image m_Picture;
    private readonly Node m_Waiting = new()
    {
        Active = false,
        Content = { new Image("fx/glow", 240) { Tint = m_Shadow }, new Loader(92) },
    };

    /// <param name="own">The game's own drawing, which is shown if the server has no other picture.</param>
    /// <param name="width">The width of this drawing. Other pictures are fitted into its box.</param>
    public HubFeature(string own, float width)
    {
        m_Picture = new Image(own, width);
        Size = m_Picture.Picture!.Size * (width / m_Picture.Picture.Size.X);
        Add(m_Picture);
        Add(m_Waiting);
    }

    public async void Show(Task<Picture?> coming)
    {
        (m_Picture.Active, m_Waiting.Active) = (false, true);
        var picture = await coming;
        if (IsDestroyed) return;
        if (picture is not null) (m_Picture.Picture, m_Picture.Size) = (picture, Size);
        (m_Picture.Active, m_Waiting.Active) = (true, false);
        m_Picture.Scale = new Vector2(0.8f);
        m_Picture.TweenScale(1, 0.25f, Ease.OutBack);
    }

    /// <summary>Shows a picture from an address. An empty address changes nothing.</summary>
    public void Show(string address)
    {
        if (address.Length > 0) Show(DownloadManager.Instance.GetPicture(address));
    }

    /// <summary>Makes the object jump a little, to draw attention.</summary>
    public void Hop(float delay = 0)
    {
        Tween.Kill(this);
        (Scale, Rotation) = (Vector2.One, 0);
        this.TweenScale(1.07f, 0.12f, Ease.OutQuad).Delay(delay).OnComplete(() => this.TweenScale(1, 0.3f, Ease.OutBack));
        this.TweenRotation(-3, 0.1f, Ease.OutQuad).Delay(delay).OnComplete(() => this.TweenRotation(0, 0.35f, Ease.OutBack));
    }
}
