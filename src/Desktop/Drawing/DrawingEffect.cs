using System.Text;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfern.Desktop.Drawing;

/// <summary>
/// The game's only shader. It is written as text and packed here into MonoGame's own container, so that no content tool is needed. The
/// container must have the format of the MonoGame version that the project uses. Z of a vertex says how much colour is taken out, W how far
/// away it is.
/// </summary>
internal static class DrawingEffect
{
    private const byte CONTAINER_VERSION = 11, OPEN_GL = 0;
    private const int KEY = 0x5A100001;

    private const string VERTEX_SHADER = """
        uniform vec4 vs_uniforms_vec4[4];
        uniform vec4 posFixup;
        attribute vec4 vs_v0;
        attribute vec4 vs_v1;
        attribute vec4 vs_v2;
        varying vec4 colour;
        varying vec3 place;
        void main()
        {
            vec4 at = vec4(vs_v0.xy, 0.0, vs_v0.w);
            gl_Position = vec4(dot(at, vs_uniforms_vec4[0]), dot(at, vs_uniforms_vec4[1]), 0.0, vs_v0.w);
            gl_Position.y = gl_Position.y * posFixup.y;
            gl_Position.xy += posFixup.zw * gl_Position.w;
            colour = vs_v1;
            place = vec3(vs_v2.xy, vs_v0.z);
        }
        """;

    private const string PIXEL_SHADER = """
        #ifdef GL_ES
        precision mediump float;
        #endif
        uniform sampler2D ps_s0;
        varying vec4 colour;
        varying vec3 place;
        void main()
        {
            vec4 lit = texture2D(ps_s0, place.xy) * colour;
            gl_FragColor = vec4(mix(lit.rgb, vec3(dot(lit.rgb, vec3(0.3, 0.59, 0.11))), place.z), lit.a);
        }
        """;

    public static Effect Create(GraphicsDevice device)
    {
        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content, Encoding.UTF8);
        writer.Write("MGFX"u8);
        writer.Write(CONTAINER_VERSION);
        writer.Write(OPEN_GL);
        writer.Write(KEY);
        WriteConstants(writer);
        writer.Write(2);
        WritePixelShader(writer);
        WriteVertexShader(writer);
        writer.Write(2);
        WriteParameter(writer, "MatrixTransform", kind: 2, type: 3, side: 4);
        WriteParameter(writer, "Texture", kind: 3, type: 7, side: 0);
        WriteTechnique(writer);
        writer.Write("MGFX"u8);
        return new Effect(device, content.ToArray());
    }

    private static void WriteConstants(BinaryWriter writer)
    {
        writer.Write(1);
        writer.Write("vs_uniforms_vec4");
        writer.Write((short)64);
        writer.Write(1);
        writer.Write(0);
        writer.Write((ushort)0);
    }

    private static void WriteShader(BinaryWriter writer, bool vertex, string text)
    {
        writer.Write(vertex);
        writer.Write("text");
        writer.Write("main");
        writer.Write(text.Length);
        writer.Write(Encoding.ASCII.GetBytes(text));
    }

    private static void WritePixelShader(BinaryWriter writer)
    {
        WriteShader(writer, vertex: false, PIXEL_SHADER);
        // One sampler: its type, two slots, no state, name and parameter. Then neither constants nor attributes.
        writer.Write([1, 0, 0, 0, 0]);
        writer.Write("ps_s0");
        writer.Write([1, 0, 0]);
    }

    private static void WriteVertexShader(BinaryWriter writer)
    {
        const byte POSITION = 0, COLOUR = 1, TEXTURE_COORDINATE = 2;
        WriteShader(writer, vertex: true, VERTEX_SHADER);
        // No samplers, one block of constants, three attributes.
        writer.Write([0, 1, 0, 3]);
        foreach (var usage in (ReadOnlySpan<byte>)[POSITION, COLOUR, TEXTURE_COORDINATE])
        {
            writer.Write($"vs_v{usage}");
            writer.Write([usage, 0, 0, 0]);
        }
    }

    private static void WriteParameter(BinaryWriter writer, string name, byte kind, byte type, byte side)
    {
        writer.Write(kind);
        writer.Write(type);
        writer.Write(name);
        writer.Write("");
        writer.Write(0);
        writer.Write(side);
        writer.Write(side);
        writer.Write(0L);
        for (var i = 0; i < side * side; i++) writer.Write(0f);
    }

    private static void WriteTechnique(BinaryWriter writer)
    {
        writer.Write(1);
        writer.Write("Draw");
        writer.Write(0);
        writer.Write(1);
        writer.Write("All");
        writer.Write(0);
        writer.Write(1);
        writer.Write(0);
        writer.Write([0, 0, 0]);
    }
}
