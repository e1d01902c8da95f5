<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!-- The photographed observations: a table for the home as a whole, and one for each room. -->
  <xsl:template name="annex">
    <xsl:call-template name="tables">
      <xsl:with-param name="of" select="$edition/visitPhoto[string(comment/photo)] | $edition/visitPhoto/visitRooms/visitRoom"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="visitPhoto" mode="table">
    <table class="annex">
      <thead>
        <tr class="top"><th><div class="hold"/>Observation générale</th><th class="photo"/></tr>
      </thead>
      <tbody><xsl:call-template name="photographed"/></tbody>
    </table>
  </xsl:template>

  <xsl:template match="visitPhoto/visitRooms/visitRoom" mode="table">
    <table class="annex">
      <thead>
        <tr class="top"><th colspan="2"><div class="hold"/><xsl:call-template name="label-and-state"/></th></tr>
      </thead>
      <tbody>
        <xsl:for-each select="descendant-or-self::*[string(comment/photo)]">
          <xsl:call-template name="photographed"/>
        </xsl:for-each>
      </tbody>
    </table>
  </xsl:template>

  <xsl:template name="photographed">
    <tr>
      <td>
        <div class="hold"/>
        <xsl:for-each select="ancestor::visitRoomBuildingTrade">
          <p class="place"><b>Corps d'état:</b><xsl:text> </xsl:text><xsl:apply-templates select="label"/></p>
        </xsl:for-each>
        <xsl:if test="self::visitRoomBuildingTrade">
          <p class="place"><b>Corps d'état:</b><xsl:text> </xsl:text><xsl:call-template name="label-and-state"/></p>
        </xsl:if>
        <xsl:if test="self::visitRoomComponent">
          <p class="place"><b>Composant:</b><xsl:text> </xsl:text><xsl:call-template name="label-and-state"/></p>
        </xsl:if>
        <p class="typed"><b class="label">Observation:</b><xsl:text> </xsl:text><xsl:apply-templates select="comment/text"/></p>
      </td>
      <td class="photo">
        <img src="{comment/photo}" width="200" height="150">
          <xsl:attribute name="alt"><xsl:call-template name="photo-name"/></xsl:attribute>
        </img>
      </td>
    </tr>
  </xsl:template>

  <xsl:template name="label-and-state">
    <xsl:apply-templates select="label"/>
    <xsl:if test="string(generalState)"> (<xsl:apply-templates select="generalState"/>)</xsl:if>
  </xsl:template>

  <!-- By which the inspector finds a photo that can't be read: la photo « Cuisine, Plomberie, Évier ». -->
  <xsl:template name="photo-name">
    <xsl:text>la photo « </xsl:text>
    <xsl:for-each select="label | ancestor::*[not(self::visitPhoto)]/label">
      <xsl:if test="position() &gt; 1">, </xsl:if>
      <xsl:call-template name="plain">
        <xsl:with-param name="text" select="."/>
      </xsl:call-template>
    </xsl:for-each>
    <xsl:text> »</xsl:text>
  </xsl:template>
</xsl:stylesheet>
